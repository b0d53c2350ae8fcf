/*
 * Schedules the planned notifications on the device and replaces them when something changes.
 * NotificationBuilder cancels the old ones, gets a new plan from NotificationDataBuilder and sends
 * it; the ids that the device returns go to PlannedNotificationsStorage, which stores them so that
 * a later run can cancel them. NotificationEventObserver turns a new language, a taken reward or a
 * long pause into a rebuild. FileNotifications is a device that keeps its channel and
 * notifications in a JSON file.
 */
#include "shell/notifications/Notifications.h"

#include "core/config/Json.h"
#include "core/files/ReplaceFile.h"
#include "core/logging/Logger.h"

#include <fstream>

namespace shell {

namespace {

constexpr const char* ProductName = "Fracas";

using IdList = core::ListContainer<int32_t>;

} // namespace

FileNotifications::FileNotifications(const Settings& settings) : _settings(settings) {
    std::ifstream stream(_settings.file, std::ios::binary);
    // Without a readable file the plan stays empty, which is the normal state before the first
    // save.
    if (!stream) {
        return;
    }
    try {
        _plan = core::FromJson<Plan>(std::string{std::istreambuf_iterator<char>(stream), {}}, _settings.file.string());
    } catch (const std::exception& error) {
        core::Logger::LogException(error); // no loss: all are scheduled again when the menu opens
    }
}

const NotificationChannel* FileNotifications::GetChannel(const std::string& id) const {
    // There is room for one channel only; registering another replaces it.
    return _plan.Channel && _plan.Channel->Id == id ? &*_plan.Channel : nullptr;
}

void FileNotifications::RegisterChannel(const NotificationChannel& channel) {
    _plan.Channel = channel;
    Save();
}

int32_t FileNotifications::Send(LocalNotification notification, const std::string& channel) {
    if (!GetChannel(channel)) {
        throw core::ArgumentError("There is no channel " + channel + ".", "channel");
    }
    // Ids count upwards and cancelling doesn't lower the counter, so a cancelled id isn't given to
    // a later notification.
    notification.Id = ++_plan.LastId;
    _plan.Notifications.push_back(std::move(notification));
    Save();
    return _plan.LastId;
}

void FileNotifications::Cancel(int32_t id) {
    // Unknown ids are ignored and cause no write, so cancelling twice does no harm.
    if (std::erase_if(_plan.Notifications, [&](const LocalNotification& one) { return one.Id == id; }) > 0) {
        Save();
    }
}

void FileNotifications::Save() {
    if (_settings.file.empty()) {
        return;
    }
    if (!_writer) {
        _writer = std::make_unique<storage::Worker>();
    }
    // The job owns copies of the path and the finished JSON, so it doesn't touch _plan, which may
    // have changed by the time it runs.
    _writer->Add([file = _settings.file, text = core::ToJson(_plan)] {
        try {
            core::ReplaceFile(file, text);
        } catch (const std::system_error& error) {
            core::Logger::LogError("Cannot write {0}: {1}", file.string(), error.what());
        }
    });
}

PlannedNotificationsStorage::PlannedNotificationsStorage(storage::StoredSettings& settings) : _settings(settings) {
    const std::string* stored = _settings.Find(Key);
    try {
        // Only the ids are restored. They suffice for cancelling, but NotificationDatas() stays
        // empty until Init().
        _ids = stored ? core::FromJson<IdList>(*stored, Key).List : _ids;
    } catch (const std::exception& error) {
        core::Logger::LogException(error);
    }
}

// The plan must already contain the ids from the device. This is the only method that writes to
// the settings; RemoveOne() and Clear() change just the lists in memory.
void PlannedNotificationsStorage::Init(const std::vector<NotificationData>& plan) {
    Clear();
    _datas = plan;
    std::ranges::transform(plan, std::back_inserter(_ids), &NotificationData::Id);
    core::JsonWriter writer(false);
    core::JsonTraits<IdList>::Write(writer, {_ids});
    _settings.Set(Key, writer.Take());
    _settings.Save();
}

void PlannedNotificationsStorage::RemoveOne(int32_t id) {
    if (const auto found = std::ranges::find(_ids, id); found != _ids.end()) {
        _ids.erase(found);
    }
    std::erase_if(_datas, [&](const NotificationData& data) { return data.Id == id; });
}

void PlannedNotificationsStorage::Clear() {
    _ids.clear();
    _datas.clear();
}

NotificationEventObserver::NotificationEventObserver(ITranslator& translator,
                                                     meta::IDailyRewardController& dailyReward) {
    translator.OnLanguageChange.Subscribe(_subscriptions, [this] { Rebuild("Language changed"); });
    dailyReward.OnRewardTaken.Subscribe(_subscriptions, [this] { Rebuild("Daily reward taken"); });
}

void NotificationEventObserver::OnApplicationPause(bool isPaused, float pauseSeconds) {
    constexpr float MinPause = 60;
    // Acts on the return to the game, not on leaving it: 59 seconds away change nothing, 60 cause
    // a rebuild. Times counted from the moment of planning thereby start anew.
    if (!isPaused && pauseSeconds >= MinPause) {
        Rebuild(core::Format("ApplicationPause = {0}", pauseSeconds));
    }
}

void NotificationEventObserver::Rebuild(const std::string& reason) {
    core::Logger::Log("Rebuilding notifications: {0}", reason);
    OnRebuild();
}

NotificationBuilder::NotificationBuilder(const NotificationDataBuilder& data, ILocalNotifications& device,
                                         PlannedNotificationsStorage& planned, NotificationEventObserver& events,
                                         IGameSettingsProvider& settings, const core::IDateTimeProvider& clock)
    : _data(data), _device(device), _planned(planned), _settings(settings), _clock(clock) {
    events.OnRebuild.Subscribe(_subscriptions, [this] {
        // Events before the first Build() are ignored, so they can't schedule anything early.
        if (_hasPlan) {
            Build();
        }
    });
}

void NotificationBuilder::Build() {
    // Set even if the player has turned notifications off, so that later events check the setting
    // again.
    _hasPlan = true;
    // Comes before the check of the setting, so that notifications planned earlier disappear when
    // they are turned off.
    CancelAll();
    if (_settings.Data().Notifications) {
        Send(_data.CreateData(), "Planned notifications");
    }
}

void NotificationBuilder::AddTestNotification(NotificationType type, int32_t seconds) {
    CancelAll();
    if (!_settings.Data().Notifications) {
        return;
    }
    std::vector<NotificationData> plan = _data.CreateData();
    // The test is added after planning, so neither the night nor the minimum interval moves it.
    plan.insert(plan.begin(), {.Title = "Test notification",
                               .Text = core::Format("Test {0}", type),
                               .FireTime = _clock.UtcNow() + std::chrono::seconds(seconds),
                               .Type = type});
    Send(std::move(plan), "Planned notifications (with 1 test)");
}

void NotificationBuilder::CancelAll() {
    // Loops over a copy, because CancelOne() erases from the list that GetIds() shows.
    for (const int32_t id : std::vector(_planned.GetIds())) {
        CancelOne(id);
    }
    _planned.Clear();
}

void NotificationBuilder::CancelOne(int32_t id) {
    _device.Cancel(id);
    _planned.RemoveOne(id);
}

void NotificationBuilder::Send(std::vector<NotificationData> plan, const char* title) {
    // Must come before sending, because FileNotifications throws if the channel isn't registered.
    if (!_device.GetChannel(ProductName)) {
        _device.RegisterChannel({.Id = ProductName,
                                 .Name = core::Format("{0} channel", ProductName),
                                 .Description = core::Format("{0} notifications", ProductName)});
    }
    std::string lines = core::Format("{0} [{1}]: {2}", title, ProductName, plan.size());
    for (NotificationData& data : plan) {
        // Writes the id into the plan itself, hence the non-const reference; Init() below needs
        // it.
        data.Id = _device.Send({.Title = data.Title,
                                .Text = data.Text,
                                .SmallIcon = "icon_1",
                                .LargeIcon = "icon_0",
                                .FireTime = core::DateText(core::ToLocalTime(data.FireTime)),
                                .IntentData = std::to_string(static_cast<int>(data.Type))},
                               ProductName);
        lines += "\n" + data.ToText();
    }
    _planned.Init(plan);
    core::Logger::Log("{0}", lines);
}

void NotificationBuilder::Update(float) {
    constexpr std::chrono::seconds Before(10);
    const std::vector<NotificationData>& planned = _planned.NotificationDatas();
    const auto nearest = std::ranges::min_element(planned, {}, &NotificationData::FireTime);
    // A notification for 12:00:00 is cancelled from 11:59:50 on, so it doesn't appear while
    // updates are running. Each call cancels one at most; others that are due follow in the next
    // calls.
    if (nearest != planned.end() && _clock.UtcNow() >= nearest->FireTime - Before) {
        // Logged first, because cancelling erases the element that nearest points to.
        core::Logger::Log("Cancelling notification: {0}", *nearest);
        CancelOne(nearest->Id);
    }
}

} // namespace shell
