#pragma once

#include "core/time/DateTime.h"
#include "menu/badges/NotificationHierarchy.h"
#include "meta/quests/Quests.h"
#include "storage/StoredRecords.h"

namespace menu {

/// Tells matches, which have no menu to ask, which badges were lit there.
class NotificationsCache final {
public:
    struct CacheItem {
        NotificationElemId Id;
        bool IsNotified = false;
    };
    struct Cache {
        static constexpr const char* StoreKey = "NotificationsCachekey";

        std::vector<CacheItem> CacheItems; // one for each badge
    };

    explicit NotificationsCache(storage::IDataService& store)
        : _store(store), _cache(storage::GetObject<Cache>(store, Cache::StoreKey).value_or(Cache())) {}

    void AddToCache(const NotificationElemId& id, bool isNotified);
    /// Whether the badge was lit; nothing for one that nobody has seen yet.
    std::optional<bool> FindInCache(const NotificationElemId& id) const;

private:
    storage::IDataService& _store;
    Cache _cache;
};
BOOST_DESCRIBE_STRUCT(NotificationsCache::CacheItem, (), (Id, IsNotified))
BOOST_DESCRIBE_STRUCT(NotificationsCache::Cache, (), (CacheItems))

/// The badges of the menu. They follow what is new by themselves.
class NotificationSystem final
    : public core::Implements<INotificationSystem, core::IServerTimeInitializable, core::IDisposable> {
public:
    NotificationSystem(NewContentProvider& content, NotificationHierarchy& hierarchy, NotificationsCache& cache);

    /// Makes the badges, before the first window.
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
    std::vector<NotificationElem> _elements; // each badge once
    core::Lifetime _lifetime;
};

/// The badges after a match: whether there is something to see at home.
class AfterBattleNotificationSystem final : public core::Implements<INotificationSystem> {
public:
    /// Made before the match begins.
    AfterBattleNotificationSystem(const meta::QuestEntityController& quests, const meta::IPlayerLevelController& level,
                                  const NotificationsCache& cache)
        : _quests(quests), _level(level), _cache(cache), _levelBefore(level.Level()) {}

    /// The button home leads to the loadout's news; others stay as they are.
    void Notify(const platform::Component& control, const NotificationElemId& id) override;
    void MarkAsViewed(const NotificationElemId&) override {}

private:
    const meta::QuestEntityController& _quests;
    const meta::IPlayerLevelController& _level;
    const NotificationsCache& _cache;
    const int32_t _levelBefore;
};

} // namespace menu
