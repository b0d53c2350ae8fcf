#pragma once

#include "battle/announcements/Announcements.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"

#include <array>
#include <deque>
#include <optional>

namespace battle {

/// One of the lines that announcements stand in.
struct AnnouncementInfo {
    int32_t IndexPosition = 0;
    std::optional<battle::Announcement> Announcement;
    bool IsNotifiedChanged = true; // listeners know what stands here
    bool IsRepeated = false;       // and have heard of it in another line

    std::string ToText() const;
};

class IAnnouncementDispatcher {
public:
    static constexpr size_t MaxAnnouncements = 3;

    virtual ~IAnnouncementDispatcher() = default;
    virtual const std::array<AnnouncementInfo, MaxAnnouncements>& CurrentAnnouncementInfos() const = 0;

    /// Raised once for each change of a line.
    core::Event<const AnnouncementInfo&> OnAnnouncementInfoUpdate;
};

/// Gives each announcement a line and takes it away again. What matters to the match has the first one, and waits there
/// for its turn; one's own deeds push each other down and out, and one that is better than the first of them takes its
/// line. The end of the match has the first line at once, and leaves only quests below it.
class AnnouncementDispatcher final
    : public core::Implements<IAnnouncementDispatcher, core::IUpdatable, core::IDisposable> {
public:
    explicit AnnouncementDispatcher(IAnnouncementService& announcements);

    const std::array<AnnouncementInfo, MaxAnnouncements>& CurrentAnnouncementInfos() const override { return _lines; }
    void Update(float deltaTime) override;
    void Dispose() override { _subscription.End(); }

private:
    void Place(const Announcement& announcement);
    /// Makes room in the first line.
    void PushDown();
    /// Makes room for the end of the match.
    void ClearUp();
    /// Writes a line; without an announcement, the line is emptied.
    void Write(AnnouncementInfo& line, std::optional<Announcement> announcement);
    void Move(AnnouncementInfo& from, AnnouncementInfo& to);
    void NotifyChanges();

    std::array<AnnouncementInfo, MaxAnnouncements> _lines{{{0}, {1}, {2}}};
    std::deque<Announcement> _waiting;
    core::Lifetime _subscription;
};

} // namespace battle
