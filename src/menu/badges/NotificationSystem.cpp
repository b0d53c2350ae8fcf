/*
 * Switches the badges on controls on and off. In the menu, Notify ties a control's badge to an id,
 * and Refresh works out its state from the hierarchy and the new content, then records it in the
 * cache. Each change of the content refreshes all registered badges. After a match, the second
 * system combines the cached state with quests and the player's level.
 */
#include "menu/badges/NotificationSystem.h"

#include "platform/ui/Build.h"

namespace menu {

using platform::SceneObject;

/// Returns the control's badge, and adds one if necessary.
static SceneObject& BadgeOf(const platform::Component& control) {
    // Found by name, so repeated calls for a control give the same badge, which Notify uses as its
    // key.
    SceneObject* badge = control.Object().FindInChildren(platform::BadgeName);
    return badge ? *badge : platform::AddBadge(control).Object();
}

void NotificationsCache::AddToCache(const NotificationElemId& id, bool isNotified) {
    const auto found = std::ranges::find(_cache.CacheItems, id, &CacheItem::Id);
    if (found == _cache.CacheItems.end()) {
        // exchange stores the new flag and returns the old one. If they are equal, nothing is
        // written, which matters because each content change refreshes all badges.
        _cache.CacheItems.push_back({id, isNotified});
    } else if (std::exchange(found->IsNotified, isNotified) == isNotified) {
        return;
    }
    storage::SetObject(_store, Cache::StoreKey, _cache);
}

std::optional<bool> NotificationsCache::FindInCache(const NotificationElemId& id) const {
    const auto found = std::ranges::find(_cache.CacheItems, id, &CacheItem::Id);
    return found == _cache.CacheItems.end() ? std::nullopt : std::optional(found->IsNotified);
}

NotificationSystem::NotificationSystem(NewContentProvider& content, NotificationHierarchy& hierarchy,
                                       NotificationsCache& cache)
    : _content(content), _hierarchy(hierarchy), _cache(cache) {
    _content.OnChanged.Subscribe(_lifetime, [this] {
        // Refresh must not add or remove elements: its query can bring in new content, which
        // raises OnChanged and runs this loop again inside itself.
        for (const NotificationElem& element : _elements) {
            Refresh(element);
        }
    });
}

void NotificationSystem::OnServerTimeReady() {
    // Must come before Retain, which looks up each saved id in the hierarchy. If that were still
    // empty, the ids of all items would be forgotten.
    _hierarchy.Create();
    _content.Retain(
        [this](const std::string& id) { return _hierarchy.ContentOf(NotificationElemId::CreateDynamic(id)); });
}

void NotificationSystem::Notify(const platform::Component& control, const NotificationElemId& id) {
    // A null id is allowed and hides the badge. An unknown id hides it too, but is logged.
    if (!id.IsNull() && !_hierarchy.ContentOf(id)) {
        core::Logger::LogError("Not found key {0}", id);
    }
    const platform::Handle<SceneObject> badge = BadgeOf(control);
    auto element = std::ranges::find(_elements, badge, &NotificationElem::badge);
    if (element == _elements.end()) {
        // Takes the iterator that insert returns, because the vector may have moved its elements.
        element = _elements.insert(element, {badge, {}});
    }
    element->id = id;
    Refresh(*element);
}

void NotificationSystem::Refresh(const NotificationElem& element) {
    const ContentHolder* holder = _hierarchy.ContentOf(element.id);
    const bool isNotified = holder && holder->ExistIn(_content);
    // Elements stay in the list for good, so the handle is tested first. The cache is updated even
    // without a badge.
    if (element.badge) {
        element.badge->SetActive(isNotified);
    }
    if (holder) {
        _cache.AddToCache(element.id, isNotified);
    }
}

void NotificationSystem::MarkAsViewed(const NotificationElemId& id) {
    if (const ContentHolder* holder = _hierarchy.ContentOf(id)) {
        // No refresh is needed here, because removing an id raises OnChanged.
        holder->MarkAsViewed(_content);
    }
}

void AfterBattleNotificationSystem::Notify(const platform::Component& control, const NotificationElemId& id) {
    if (id != Badges::LoadoutButton) {
        return;
    }
    const bool isQuestDone = std::ranges::any_of(_quests.All(), [](const auto& quest) { return quest->IsCompleted(); });
    const bool isNew = isQuestDone || _level.Level() > _levelBefore;
    const std::optional<bool> wasNotified = _cache.FindInCache(id);
    // The cache decides only if nothing new happened in the match, so a missing entry is reported
    // just in that case and counts as not visible.
    if (!isNew && !wasNotified) {
        core::Logger::LogWarning("Not find notification id {0} in cache", id);
    }
    BadgeOf(control).SetActive(isNew || wasNotified.value_or(false));
}

} // namespace menu
