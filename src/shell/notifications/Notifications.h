#pragma once

#include "core/mediation/Updatables.h"
#include "shell/language/Translator.h"
#include "shell/notifications/NotificationPlan.h"
#include "shell/settings/Settings.h"
#include "storage/StoredSettings.h"
#include "storage/Worker.h"

// Hands the plan of reminders to the device.

namespace shell {

/// What groups an application's notifications on the device.
struct NotificationChannel {
    std::string Id;
    std::string Name;
    std::string Description;
    int32_t Importance = 4; // high
};
BOOST_DESCRIBE_STRUCT(NotificationChannel, (), (Id, Name, Description, Importance))

/// A notification as the device has it.
struct LocalNotification {
    int32_t Id = 0;
    std::string Title;
    std::string Text;
    std::string SmallIcon;
    std::string LargeIcon;
    std::string FireTime; // local
    std::string IntentData;
};
BOOST_DESCRIBE_STRUCT(LocalNotification, (), (Id, Title, Text, SmallIcon, LargeIcon, FireTime, IntentData))

/// The device's own service.
class ILocalNotifications {
public:
    virtual ~ILocalNotifications() = default;
    /// Null when there is none.
    virtual const NotificationChannel* GetChannel(const std::string& id) const = 0;
    virtual void RegisterChannel(const NotificationChannel& channel) = 0;
    /// Returns the id that it gets.
    virtual int32_t Send(LocalNotification notification, const std::string& channel) = 0;
    virtual void Cancel(int32_t id) = 0;
};

/// Keeps channel and plan in a file that one can read. Nothing pops up: a desktop has nobody who would show it while
/// the program doesn't run.
class FileNotifications final : public core::Implements<ILocalNotifications> {
public:
    struct Settings {
        std::filesystem::path file; // empty: all is forgotten
    };
    struct Plan {
        std::optional<NotificationChannel> Channel;
        std::vector<LocalNotification> Notifications;
        int32_t LastId = 0;
        BOOST_DESCRIBE_CLASS(Plan, (), (Channel, Notifications, LastId), (), ())
    };

    explicit FileNotifications(const Settings& settings);

    const NotificationChannel* GetChannel(const std::string& id) const override;
    void RegisterChannel(const NotificationChannel& channel) override;
    int32_t Send(LocalNotification notification, const std::string& channel) override;
    void Cancel(int32_t id) override;

    const Plan& Present() const { return _plan; }

private:
    void Save();

    const Settings& _settings;
    Plan _plan;
    std::unique_ptr<storage::Worker> _writer; // from the first change on
};

/// Remembers the ids of what the device has, for the next start.
class PlannedNotificationsStorage final {
public:
    explicit PlannedNotificationsStorage(storage::StoredSettings& settings);

    const std::vector<int32_t>& GetIds() const { return _ids; }
    const std::vector<NotificationData>& NotificationDatas() const { return _datas; }
    void Init(const std::vector<NotificationData>& plan);
    // What goes stays in the settings until the next plan.
    void RemoveOne(int32_t id);
    void Clear();

private:
    static constexpr const char* Key = "PUSHES";

    storage::StoredSettings& _settings;
    std::vector<int32_t> _ids;
    std::vector<NotificationData> _datas;
};

/// Says when the plan must be made anew.
class NotificationEventObserver final : public core::Implements<core::IAlwaysApplicationPauseListener> {
public:
    NotificationEventObserver(ITranslator& translator, meta::IDailyRewardController& dailyReward);

    void OnApplicationPause(bool isPaused, float pauseSeconds) override;
    /// The player has switched reminders on or off.
    void SettingChanged() { Rebuild("User setting changed"); }

    core::Event<> OnRebuild;

private:
    void Rebuild(const std::string& reason);

    core::Lifetime _hearing;
};

/// Replaces what the device has by the present plan. Who plays is not reminded: what is about to appear is cancelled,
/// one in each frame.
class NotificationBuilder final : public core::Implements<core::IAlwaysUpdatable, core::IDisposable> {
public:
    NotificationBuilder(const NotificationDataBuilder& data, ILocalNotifications& device,
                        PlannedNotificationsStorage& planned, NotificationEventObserver& events,
                        IGameSettingsProvider& settings, const core::IDateTimeProvider& clock);

    /// The first time once the clock can be trusted; from then on it follows the player.
    void Build();
    /// Adds one for testers to the plan, in so many seconds.
    void AddTestNotification(NotificationType type, int32_t seconds);

    void Update(float deltaTime) override;
    void Dispose() override { _hearing.End(); }

private:
    void CancelAll();
    void CancelOne(int32_t id);
    void Send(std::vector<NotificationData> plan, const char* title);

    const NotificationDataBuilder& _data;
    ILocalNotifications& _device;
    PlannedNotificationsStorage& _planned;
    IGameSettingsProvider& _settings;
    const core::IDateTimeProvider& _clock;
    bool _hasPlan = false;
    core::Lifetime _hearing;
};

} // namespace shell
