#pragma once

#include "core/time/DateTime.h"
#include "menu/badges/NotificationHierarchy.h"
#include "meta/quests/Quests.h"
#include "storage/StoredRecords.h"

namespace menu {

/// Remembers which of the menu's badges are visible, for the windows after a match, which can't determine this
/// themselves.
class NotificationsCache final {
public:
    struct CacheItem {
        NotificationElemId Id;
        bool IsNotified = false;
    };
    struct Cache {
        static constexpr const char* StoreKey = "NotificationsCachekey";

        std::vector<CacheItem> CacheItems; // one per badge
    };

    explicit NotificationsCache(storage::IDataService& store)
        : _store(store), _cache(storage::GetObject<Cache>(store, Cache::StoreKey).value_or(Cache())) {}

    void AddToCache(const NotificationElemId& id, bool isNotified);
    /// Returns whether the badge was visible in the menu, or nullopt if this isn't known.
    std::optional<bool> FindInCache(const NotificationElemId& id) const;

private:
    storage::IDataService& _store;
    Cache _cache;
};
BOOST_DESCRIBE_STRUCT(NotificationsCache::CacheItem, (), (Id, IsNotified))
BOOST_DESCRIBE_STRUCT(NotificationsCache::Cache, (), (CacheItems))

/// The menu's badges. They update themselves when content is added or viewed.
class NotificationSystem final
    : public core::Implements<INotificationSystem, core::IServerTimeInitializable, core::IDisposable> {
public:
    NotificationSystem(NewContentProvider& content, NotificationHierarchy& hierarchy, NotificationsCache& cache);

    /// Sets up the badges before the first window opens.
    void OnServerTimeReady() override;
    void Notify(const platform::Component& control, const NotificationElemId& id) override;
    void MarkAsViewed(const NotificationElemId& id) override;
    void Dispose() override { _lifetime.End(); }

private:
    struct NotificationElem {
        platform::Handle<platform::SceneObject> badge;
        NotificationElemId id;
    };
    void Refresh(const NotificationElem& element);

    NewContentProvider& _content;
    NotificationHierarchy& _hierarchy;
    NotificationsCache& _cache;
    std::vector<NotificationElem> _elements; // one per badge
    core::Lifetime _lifetime;
};

/// The badges after a match, which show that there is something new in the menu.
class AfterBattleNotificationSystem final : public core::Implements<INotificationSystem> {
public:
    /// Must be created before the match starts, because it remembers the player's level.
    AfterBattleNotificationSystem(const meta::QuestEntityController& quests, const meta::IPlayerLevelController& level,
                                  const NotificationsCache& cache)
        : _quests(quests), _level(level), _cache(cache), _levelBefore(level.Level()) {}

    /// Shows the loadout badge after a level-up or a completed quest, or if it was already visible in the menu. Ignores
    /// all other ids.
    void Notify(const platform::Component& control, const NotificationElemId& id) override;
    void MarkAsViewed(const NotificationElemId&) override {}

private:
    const meta::QuestEntityController& _quests;
    const meta::IPlayerLevelController& _level;
    const NotificationsCache& _cache;
    const int32_t _levelBefore;
};

} // namespace menu
