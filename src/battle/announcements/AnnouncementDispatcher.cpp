/*
 * Decides which announcements occupy the three lines and tells listeners about changes. A new
 * announcement goes through Place, which may drop it, queue it or shift others to make room;
 * Update later removes expired ones and refills a critical line from the queue. Both change lines
 * through Write, which marks them as changed, and finish with NotifyChanges, which reports the
 * marked lines. Several changes to one line within a step therefore reach listeners as one.
 */
#include "battle/announcements/AnnouncementDispatcher.h"

#include "core/logging/Logger.h"
#include "core/text/Format.h"

#include <algorithm>

namespace battle {

// An empty line is never critical.
static bool IsCritical(const AnnouncementInfo& line) {
    return line.Announcement && line.Announcement->Definition->Importance == EAnnouncementImportance::Critical;
}

static bool IsEnd(const Announcement& announcement) {
    return announcement.Definition->ControllerKind == EAnnouncementControllerKind::GameOver;
}

static bool IsQuest(const Announcement& announcement) {
    return announcement.Definition->ControllerKind == EAnnouncementControllerKind::QuestCompleted;
}

/// Whether a newer announcement replaces an old one: only the latest leader, fire mode and multi-kill matter.
static bool IsOutdated(const Announcement& old, const Announcement& latest) {
    using enum EAnnouncementControllerKind;
    // Multi-kill rows are those with a count above 0. Two of them replace each other only if their
    // kinds match too, so a row counting from 3 removes one counting from 2.
    const AnnouncementDefinition& row = *old.Definition;
    const bool isMultiKill = row.MultiKillCountFrom > 0 && latest.Definition->MultiKillCountFrom > 0;
    return row.ControllerKind == latest.Definition->ControllerKind &&
           (row.ControllerKind == FireMode || row.ControllerKind == DeathmatchLeaderChanged || isMultiKill);
}

/// Whether an announcement only repeats a score message. Repetitions are dropped, so that "One more kill to win"
/// doesn't appear again after each enemy kill.
static bool IsRepeatedScore(const Announcement& old, const Announcement& latest) {
    // Compares the definitions by address, so different score messages don't count as repetitions
    // of each other.
    return latest.Definition->ControllerKind == EAnnouncementControllerKind::TeamPoints &&
           old.Definition == latest.Definition;
}

std::string AnnouncementInfo::ToText() const {
    return core::Format("AnnouncementInfo AnnouncementDefinition:{0}, IndexPosition:{1}, ExpireCondition:{2}",
                        Announcement ? Announcement->Definition->TranslationKey : "null", IndexPosition,
                        !Announcement                                ? "null"
                        : Announcement->ExpireCondition.IsComplete() ? "True"
                                                                     : "False");
}

AnnouncementDispatcher::AnnouncementDispatcher(IAnnouncementService& announcements) {
    announcements.OnActivationAnnouncement.Subscribe(_subscription, [this](const Announcement& announcement) {
        Place(announcement);
        NotifyChanges();
    });
}

void AnnouncementDispatcher::Place(const Announcement& announcement) {
    const auto isRepeated = [&](const Announcement& old) { return IsRepeatedScore(old, announcement); };
    AnnouncementInfo& first = _lines.front();
    // Checked before anything changes, so a dropped repetition leaves the lines and the queue as
    // they were.
    if ((first.Announcement && isRepeated(*first.Announcement)) || std::ranges::any_of(_waiting, isRepeated)) {
        return;
    }
    if (IsEnd(announcement)) {
        ClearForMatchEnd();
    }
    std::erase_if(_waiting, [&](const Announcement& waiting) { return IsOutdated(waiting, announcement); });
    for (AnnouncementInfo& line : _lines) {
        if (line.Announcement && IsOutdated(*line.Announcement, announcement)) {
            Write(line, {});
        }
    }
    if (announcement.Definition->Importance == EAnnouncementImportance::Critical) {
        // Critical announcements don't interrupt each other: a later one joins the end of the
        // queue, and Update shows it when its turn comes.
        if (IsCritical(first)) {
            return _waiting.push_back(announcement);
        }
        if (first.Announcement) {
            PushDown(first);
        }
        return Write(first, announcement);
    }
    // A function rather than a stored result, because PushDown changes which line is free.
    const auto findFree = [&] {
        return std::ranges::find_if(_lines, [](const AnnouncementInfo& line) { return !line.Announcement; });
    };
    const auto best = std::ranges::find_if(
        _lines, [](const AnnouncementInfo& line) { return line.Announcement && !IsCritical(line); });
    const bool isFull = findFree() == _lines.end();
    // True only if an achievement stands above the first free line, or if no line is free. Without
    // any achievement, best is the end of the array and the comparison fails, so best is not
    // dereferenced.
    if (best < findFree()) {
        const int32_t lead = announcement.Definition->DisplayPriority - best->Announcement->Definition->DisplayPriority;
        if (lead > 0 || isFull) {
            // With priorities 5, 4 and 3 on a full display, a new 2 pushes down from the second
            // line: the 3 disappears and the result is 5, 2, 4. A new 5 pushes down from the top
            // instead, giving 5, 5, 4 with the new one first.
            PushDown(lead < 0 ? *std::next(best) : *best);
        }
    }
    Write(*findFree(), announcement);
}

/// Makes room for the end of the match by removing all other announcements. Visible ones about completed quests stay,
/// because each quest is announced only once, but they move out of the first line.
void AnnouncementDispatcher::ClearForMatchEnd() {
    std::erase_if(_waiting, [](const Announcement& waiting) { return !IsEnd(waiting); });
    for (AnnouncementInfo& line : _lines) {
        if (line.Announcement && !IsEnd(*line.Announcement) && !IsQuest(*line.Announcement)) {
            Write(line, {});
        }
    }
    AnnouncementInfo& first = _lines.front();
    if (first.Announcement && IsQuest(*first.Announcement)) {
        // An empty line compares as false, which sorts before true, so this finds the topmost free
        // line below the first. If the second line is taken and the third is free, the quest moves
        // to the third.
        AnnouncementInfo& below =
            *std::ranges::min_element(_lines.begin() + 1, _lines.end(), {},
                                      [](const AnnouncementInfo& line) { return line.Announcement.has_value(); });
        Move(first, below);
    }
}

// Works from the bottom up: the lines below are shifted first, so that moving this one doesn't
// overwrite them.
void AnnouncementDispatcher::PushDown(AnnouncementInfo& line) {
    if (&line != &_lines.back()) {
        AnnouncementInfo& next = *std::next(&line);
        if (next.Announcement) {
            PushDown(next);
        }
        Move(line, next);
    }
    // Move has already taken the content, but this also marks the line as changed, so that
    // listeners learn it is empty.
    Write(line, {});
}

void AnnouncementDispatcher::Write(AnnouncementInfo& line, std::optional<Announcement> announcement) {
    line.Announcement = std::move(announcement);
    line.IsNotifiedChanged = line.IsRepeated = false;
}

// Write resets IsRepeated, so the flag must be set afterwards. The flags of the source line stay
// as they are.
void AnnouncementDispatcher::Move(AnnouncementInfo& from, AnnouncementInfo& to) {
    Write(to, std::exchange(from.Announcement, {}));
    to.IsRepeated = true;
}

void AnnouncementDispatcher::NotifyChanges() {
    for (AnnouncementInfo& line : _lines) {
        // The flag is set before listeners are called, so a line that is written again during the
        // call stays marked for another notification.
        if (!std::exchange(line.IsNotifiedChanged, true)) {
            core::Logger::Log(line.ToText(), core::LogLevel::Debug);
            OnAnnouncementInfoUpdate(line);
        }
    }
}

void AnnouncementDispatcher::Update(float deltaTime) {
    for (size_t i = _lines.size(); i-- > 0;) {
        AnnouncementInfo& line = _lines[i];
        // Only visible announcements are given the elapsed time; those in the queue are not.
        if (!line.Announcement || !line.Announcement->ExpireCondition.IsComplete(deltaTime)) {
            continue;
        }
        std::optional<Announcement> next;
        // Must be checked before Write replaces the content. When nothing follows, next stays
        // empty and the line is cleared; the lines below don't move up.
        if (IsCritical(line) && !_waiting.empty()) {
            next = std::move(_waiting.front());
            _waiting.pop_front();
        }
        Write(line, std::move(next));
    }
    NotifyChanges();
}

} // namespace battle
