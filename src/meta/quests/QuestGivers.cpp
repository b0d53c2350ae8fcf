/*
 * Decides when players receive, swap and cash in quests. The givers change nothing but the state
 * in QuestEntityController, which the other classes here share; the activator and the two services
 * call the givers and do the saving through QuestDataStorage. Stored quests must be loaded before
 * a giver is activated, because it looks at the current quests to see what is due. Daily quests
 * also depend on a date in the controller: they are renewed once the clock reaches it, and
 * QuestRenewal sets its timer by it.
 */
#include "meta/quests/QuestGivers.h"

#include "core/random/RandomProvider.h"

#include <set>
#include <tuple>

namespace meta {

void RookieQuestGiver::Activation() {
    // A returning player keeps the rookie quest that was loaded; position 0 is given only while
    // the chain is unfinished and no rookie quest is held.
    if (!_quests.IsRookieQuestsCompleted() && _quests.GetQuestEntities(Kind()).empty()) {
        Give(0);
    }
}

void RookieQuestGiver::Give(int32_t index) {
    const auto& chain = _table.RookieQuests();
    // With five quests in the chain, turning in the one at position 4 asks for position 5, which
    // ends the chain. An empty chain ends at the first activation.
    if (static_cast<size_t>(index) >= chain.size()) {
        return _quests.SetRookieQuestsCompleted(true);
    }
    _quests.AddQuestEntity(std::make_shared<QuestEntity>(*chain[static_cast<size_t>(index)], index));
}

void DailyQuestGiver::Activation() {
    if (!_quests.IsRookieQuestsCompleted()) {
        return;
    }
    // Held by reference, so the assignments below change the date in the controller itself.
    core::LocalTime& renewal = _quests.DailyQuestsDateReset;
    // Corrects a date that was set while the clock was wrong.
    renewal = std::min<core::LocalTime>(renewal, _clock.Now() + std::chrono::days(1));
    if (_clock.Now() < renewal) {
        return;
    }
    renewal = _clock.NearestMidNight();
    std::set<int32_t> usedSlots;
    // With three slots of which only slot 1 is completed, slots 0 and 2 are emptied and refilled
    // below, while slot 1 is marked as left over and gets its new quest in TurnInQuest.
    for (const auto& quest : _quests.GetQuestEntities(Kind())) {
        if (quest->IsCompleted()) {
            quest->IsLeftOver = true;
            usedSlots.insert(quest->Index);
        } else {
            _quests.RemoveQuestEntity(*quest);
        }
    }
    const auto count = static_cast<int32_t>(_settings._difficultiesBunches.size());
    for (int32_t index = 0; index < count; ++index) {
        if (!usedSlots.contains(index)) {
            // PickQuest reads the current quests on every call, so quests given earlier in this
            // loop already count as duplicates.
            Give(index, PickQuest(index));
        }
    }
}

void DailyQuestGiver::TurnInQuest(const QuestEntity& quest) {
    // A quest claimed before the renewal leaves its slot empty until then. A left-over one has
    // missed the renewal, so its successor is due now.
    if (quest.IsLeftOver) {
        Give(quest.Index, PickQuest(quest.Index));
    }
}

bool DailyQuestGiver::ResetQuestByIndex(int32_t index) {
    // Picked before the old quest is removed, so that the old one still counts as a duplicate and
    // can't come straight back. If nothing is found, the slot stays as it was.
    const QuestModel* model = PickQuest(index);
    if (!model) {
        return false;
    }
    const QuestEntities current = _quests.GetQuestEntities(Kind());
    const auto replaced = std::ranges::find(current, index, [](const auto& quest) { return quest->Index; });
    if (replaced != current.end()) {
        _quests.RemoveQuestEntity(**replaced);
    }
    Give(index, model);
    return true;
}

// Unlike DailyQuestResetService, this neither charges nor saves, and it replaces completed quests
// too.
void DailyQuestGiver::ResetQuestsCheat() {
    for (size_t index = 0; index < _settings._difficultiesBunches.size(); ++index) {
        ResetQuestByIndex(static_cast<int32_t>(index));
    }
}

void DailyQuestGiver::Give(int32_t index, const QuestModel* model) {
    if (model) {
        _quests.AddQuestEntity(std::make_shared<QuestEntity>(*model, index));
    }
}

/// Whether two quests ask for the same thing, even if their goals differ.
static bool AreSimilar(const QuestModel& one, const QuestModel& other) {
    const auto task = [](const QuestModel& model) {
        return std::tie(model.ControllerKind, model.GameMode, model.DamageTypes, model.ItemId, model.ItemType,
                        model.WeaponType, model.KillStreak, model.MultiKills, model.CurrencyType, model.AbilityId);
    };
    return one.LocalizationKey == other.LocalizationKey || task(one) == task(other);
}

const QuestModel* DailyQuestGiver::PickQuest(int32_t index) const {
    const auto& bunches = _settings._difficultiesBunches;
    // A negative index turns into a huge unsigned number, so it is rejected here as well.
    if (static_cast<size_t>(index) >= bunches.size()) {
        return nullptr;
    }
    const QuestEntities current = _quests.GetQuestEntities(Kind());
    const auto isDuplicate = [&](const QuestModel& model) {
        return std::ranges::any_of(current, [&](const auto& quest) { return AreSimilar(quest->QuestModel, model); });
    };
    std::vector<const QuestModel*> candidates;
    for (const QuestModel& model : _table.Values()) {
        const auto& difficulties = bunches[static_cast<size_t>(index)].Difficulties;
        const auto chances = std::ranges::count(difficulties, model.Difficulty);
        if (model.QuestGiverKind == Kind() && chances > 0 && CanBeGiven(model) && !isDuplicate(model) &&
            CanComplete(model)) {
            // Repeating a difficulty in a bunch raises its odds. If the bunch lists A, A, B, a
            // model of difficulty A is entered twice and one of B once, so the first is twice as
            // likely to be drawn.
            candidates.insert(candidates.end(), static_cast<size_t>(chances), &model);
        }
    }
    return candidates.empty()
               ? nullptr
               : candidates[static_cast<size_t>(core::GlobalRandom().Next(static_cast<int32_t>(candidates.size())))];
}

bool DailyQuestGiver::CanComplete(const QuestModel& model) const {
    if (model.ControllerKind == EQuestControllerKind::GameOver) {
        return !_content.GetGameModeData(model.GameMode).IsLocked;
    }
    if (model.ControllerKind == EQuestControllerKind::AbilityActivate) {
        const std::vector<AbilityId> unlocked = _abilities.GetAbilities();
        return std::ranges::count(unlocked, AbilityId(model.AbilityId)) > 0;
    }
    return true;
}

QuestActivator::QuestActivator(const core::List<IQuestGiver>& givers, QuestEntityController& quests,
                               QuestDataStorage& stored, ClockTamperGuard& clockGuard)
    : _givers(givers), _stored(stored) {
    // Must come before the activation below, which would otherwise see no quests and start the
    // rookie chain again.
    _stored.Load();
    for (IQuestGiver& giver : _givers) {
        if (giver.Kind() == EQuestGiverKind::Rookie) {
            giver.Activation();
        }
    }
    // When the rookie chain ends, the daily quests become due at once instead of at the next
    // midnight.
    quests.OnRookieQuestsCompleteChange.Subscribe(_subscription, [this] { OnServerTimeReady(); });
    clockGuard.OnDatesMove.Subscribe(_subscription, [this, &quests](std::chrono::seconds change) {
        // The renewal date moves along with the corrected clock, so the time left until the next
        // daily quests stays the same.
        quests.DailyQuestsDateReset = ClockTamperGuard::ShiftDate(quests.DailyQuestsDateReset, change);
        _stored.SaveProgress(false);
    });
}

void QuestActivator::OnServerTimeReady() {
    for (IQuestGiver& giver : _givers) {
        giver.Activation();
    }
    _stored.SaveProgress(false); // otherwise every start would pick new daily quests
}

void QuestRenewal::OnServerTimeReady() {
    const core::LocalTime renewal = _quests.DailyQuestsDateReset; // may not be midnight if the clock was changed
    // While the rookie quests are unfinished, the daily giver leaves the date alone, so it may lie
    // in the past. Midnight is used then, because a past date would not give the timer a moment to
    // wait for.
    _timer->Start(renewal > _clock.Now() ? renewal : _clock.NearestMidNight(), [this] {
        _activator.OnServerTimeReady();
        OnServerTimeReady();
    });
}

void DailyQuestResetService::ResetQuest(const QuestEntity& quest) {
    if (!_quests.Has(quest) || quest.IsCompleted() || !IsQuestResetAvailable(quest)) {
        return;
    }
    const int32_t price = quest.QuestModel.ResetPrice; // copied, because the quest is about to be deleted
    // The price is taken only after a replacement has been given.
    if (_giver.ResetQuestByIndex(quest.Index)) {
        _inventory.Remove(ECurrencyType::Cores, price);
        _stored.SaveProgress(false);
    }
}

std::optional<QuestTurnInService::Reward> QuestTurnInService::TurnInQuest(const QuestEntity& quest) {
    // A claimed quest is removed below, so a second claim of the same quest stops here.
    if (!_quests.Has(quest) || !quest.IsCompleted()) {
        return {};
    }
    const QuestModel& model = quest.QuestModel;
    _rewards.CheckReward(model.RewardType, model.RewardItemId);
    for (IQuestGiver& giver : _givers) {
        if (giver.Kind() == model.QuestGiverKind) {
            // The quest is still in the collection at this point, so a daily successor can't be
            // similar to it.
            giver.TurnInQuest(quest);
        }
    }
    const Reward reward{_rewards.GiveReward(model.RewardType, model.RewardItemId, model.RewardAmount)};
    // Removed last, because the model used above is a reference into the quest.
    _quests.RemoveQuestEntity(quest);
    _stored.SaveProgress(false);
    return reward;
}

} // namespace meta
