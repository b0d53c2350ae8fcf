/*
 * Writes a readable, timestamped account of a match. The constructor subscribes to the signals of
 * players, weapons, items and the match itself; each handler turns its signal into a sentence, and
 * Print adds the time and passes the line on. Summarize is the exception: it is called from
 * outside and describes the state of the moment. The log only reads from the match, so it doesn't
 * influence how it goes.
 */
#include "app/MatchEventLog.h"

#include "battle/announcements/Announcements.h"
#include "core/text/Format.h"
#include "players/movement/CharacterFsm.h"
#include "players/signals/PlayerSignalBus.h"
#include "shell/language/TranslatorExtensions.h"

#include <cctype>
#include <fmt/format.h>

namespace app {

using namespace players;

namespace {

// Lowers only the first letter, so that the name fits inside a sentence: "Explosion" would become
// "explosion". The name must not be empty.
std::string NameOf(inventory::EDamageType type) {
    std::string name(core::EnumName(type));
    name[0] = static_cast<char>(std::tolower(name[0]));
    return name;
}

std::string NameOf(const inventory::ItemId& item) {
    return shell::TranslatorExtensions::GetWeapon(item).ToText();
}

// Fists are checked first, so that they are never looked up as an item with a translated name.
std::string NameOf(const inventory::WeaponInstance& weapon) {
    return IsFists(&weapon) ? "fists" : NameOf(weapon.ItemId);
}

// States without a case of their own, Water among them, count as falling.
const char* NameOf(ECharacterState state) {
    switch (state) {
    case ECharacterState::OnGround:
        return "on foot";
    case ECharacterState::Sprint:
        return "sprinting";
    case ECharacterState::JetpackFlying:
        return "flying";
    case ECharacterState::Jumping:
        return "jumping";
    default:
        return "falling";
    }
}

} // namespace

// The handlers capture `this`, so the log must stay at the same address for as long as the
// subscriptions last. They are all collected in _subscriptions. The references taken here also
// require the clock and the match to outlive the log.
MatchEventLog::MatchEventLog(const core::HostClock& clock, core::Container& match, PrintLine print)
    : _clock(clock),
      _entities(match.Get<core::EntitiesContext>()),
      _score(match.Get<match::IPlayersScoreController>()),
      _print(std::move(print)) {
    auto& bus = match.Get<IPlayerBusSubscriber>();
    bus.Subscribe<PlayerDamageSignal>(_subscriptions, [this](const PlayerDamageSignal& signal) { OnDamage(signal); });
    bus.Subscribe<PlayerDeadSignal>(_subscriptions, [this](const PlayerDeadSignal& signal) { OnDead(signal); });
    bus.Subscribe<PlayerRespawnSignal>(_subscriptions,
                                       [this](const PlayerRespawnSignal& signal) { OnRespawn(signal); });
    bus.Subscribe<weapons::WeaponChangedSignal>(
        _subscriptions, [this](const weapons::WeaponChangedSignal& signal) { OnWeapon(signal); });
    bus.Subscribe<inventory::AbilityStateChangedSignal>(
        _subscriptions, [this](const inventory::AbilityStateChangedSignal& signal) { OnAbility(signal); });
    bus.Subscribe<inventory::ItemLootSpawnedSignal>(
        _subscriptions, [this](const inventory::ItemLootSpawnedSignal& signal) { OnLoot(signal); });
    bus.Subscribe<inventory::ItemLootPickUpSignal>(
        _subscriptions, [this](const inventory::ItemLootPickUpSignal& signal) { OnPickUp(signal); });
    bus.Subscribe<weapons::ConsumableStateChangedSignal>(
        _subscriptions, [this](const weapons::ConsumableStateChangedSignal& signal) { OnConsumable(signal); });
    match.Get<CharacterFsm>().OnStateChanged().Subscribe(_subscriptions,
                                                         [this](const CharacterContext& context) { OnMove(context); });
    auto& matchBus = match.Get<match::IGameplayBusSubscriber>();
    matchBus.Subscribe<match::GameStartSignal>(_subscriptions, [this] { Print("The match begins"); });
    matchBus.Subscribe<match::GameOverSignal>(_subscriptions,
                                              [this](const match::GameOverSignal& signal) { OnGameOver(signal); });
    // Capture points, the flag and announcements don't exist in every match, so they are looked up
    // with Find and skipped when absent. The services above are required.
    if (auto* points = match.Find<match::ICaptureBusSubscriber>()) {
        points->Subscribe<match::CapturePointStateChangedSignal>(
            _subscriptions, [this](const match::CapturePointStateChangedSignal& signal) { OnPoint(signal); });
    }
    if (auto* flag = match.Find<match::IFlagCapturingController>()) {
        flag->OnStart().Subscribe(_subscriptions, [this] { Print("The flag appears"); });
    }
    if (auto* announcements = match.Find<battle::IAnnouncementService>()) {
        announcements->OnActivationAnnouncement.Subscribe(
            _subscriptions,
            [this](const battle::Announcement& announcement) { Print(core::Format("   >> {0}", announcement.Text)); });
    }
}

// Counts living players by what they are doing. Each of them is counted in exactly one state, so
// the numbers add up to the total, as in "7 alive: 4 on foot 2 sprinting 1 flying". States that
// nobody is in are left out.
void MatchEventLog::Summarize() {
    int alive = 0;
    core::Dictionary<std::string, int> states;
    for (const CharacterContext& context : _entities.Values<CharacterContext>()) {
        if (IsAlive(*context.Character)) {
            ++alive;
            // The prefix app:: is needed in the methods, because the member NameOf hides the free
            // functions of that name.
            ++states.GetOrAdd(app::NameOf(context.CurrentState));
        }
    }
    std::string line = core::Format("-- {0}, {1} alive:", _score.ToText(), alive);
    for (const auto& [state, count] : states) {
        line += core::Format(" {0} {1}", count, state);
    }
    Print(line);
}

// Gives a line such as "A hits B in the head for 30 (explosion), the armour holds". Any limb other
// than the head is reported as the body.
void MatchEventLog::OnDamage(const PlayerDamageSignal& signal) {
    const DamageEntry& damage = signal.Damage;
    Print(core::Format("{0} hits {1} in the {2} for {3} ({4}){5}", NameOf(damage.Dealer), NameOf(signal.TargetId),
                       damage.Limb == EBodyLimb::Head ? "head" : "body", damage.Amount, app::NameOf(damage.DamageType),
                       signal.IsArmorDamage ? ", the armour holds" : ""));
}

void MatchEventLog::OnDead(const PlayerDeadSignal& signal) {
    const std::string& name = NameOf(signal.Player.EntityId);
    // Handles deaths without a killer first, so that the killer is read only when there is one.
    if (!signal.IsKill()) {
        return Print(core::Format(signal.IsSelfInflicted() ? "{0} dies from self-inflicted damage" : "{0} dies", name));
    }
    Print(core::Format("{0} is killed by {1}", name, NameOf(signal.Killer.EntityId)));
}

void MatchEventLog::OnRespawn(const PlayerRespawnSignal& signal) {
    Print(core::Format("{0} respawns", NameOf(signal.PlayerId)));
}

// Called for each change of state, but prints only the two that are worth a line. The other states
// show up in the summaries.
void MatchEventLog::OnMove(const CharacterContext& context) {
    const std::string& name = NameOf(context.Player->EntityId);
    if (context.CurrentState == ECharacterState::Water) {
        Print(core::Format("{0} falls into the water and is put ashore", name));
    } else if (context.CurrentState == ECharacterState::JetpackFlying) {
        Print(core::Format("{0} takes off", name));
    }
}

void MatchEventLog::OnPoint(const match::CapturePointStateChangedSignal& signal) {
    // The name of a point is a single character.
    const char name = _entities.Get<match::CapturePoint>(signal.PointId)->Name;
    // Other events of a point are passed over in silence.
    if (signal.Event == match::ECapturePointStateEvent::Captured) {
        Print(core::Format("{0} captures {1}", signal.Team, name));
    } else if (signal.Event == match::ECapturePointStateEvent::StartCapturing) {
        Print(core::Format("{0} starts to capture {1}", signal.Team, name));
    }
}

// Ends by time and by flag have their own sentences; whatever else ends a match gets the general
// one.
void MatchEventLog::OnGameOver(const match::GameOverSignal& signal) {
    const bool isTimeUp = signal.GameOverType == match::EGameOverType::Timer;
    const bool isFlagTaken = signal.GameOverType == match::EGameOverType::Flag;
    Print(isTimeUp ? "Time is up" : isFlagTaken ? "The flag is captured" : "The match is over");
}

void MatchEventLog::OnWeapon(const weapons::WeaponChangedSignal& signal) {
    // Also covers the case that both are null. Past this line at least one weapon exists, so when
    // the new one is null, the previous one can be dereferenced below.
    if (signal.Weapon == signal.PreviousWeapon) {
        return;
    }
    const std::string& name = NameOf(signal.PlayerId);
    Print(signal.Weapon ? core::Format("{0} draws the {1}", name, app::NameOf(*signal.Weapon))
                        : core::Format("{0} puts away the {1}", name, app::NameOf(*signal.PreviousWeapon)));
}

void MatchEventLog::OnAbility(const inventory::AbilityStateChangedSignal& signal) {
    // Skips kinetic abilities, i.e. sprinting and the jetpack. OnMove already prints when a player takes off.
    if (signal.AbilityType == inventory::EAbilityType::Active && signal.State == inventory::EAbilityState::Active) {
        Print(core::Format("{0} uses {1}", NameOf(signal.OwnerId), signal.AbilityId));
    }
}

void MatchEventLog::OnLoot(const inventory::ItemLootSpawnedSignal& signal) {
    // The loot is looked up by its id, because the signal is used only to find it; its entity must
    // therefore exist when the signal arrives.
    const auto& loot = *_entities.Get<inventory::ItemLoot>(signal.LootId);
    const std::string item = app::NameOf(loot.ItemId);
    // Only dropped loot has a previous owner to name.
    Print(loot.Dropped ? core::Format("{0} drops the {1}", NameOf(loot.PreviousOwner), item)
                       : core::Format("The {0} appears", item));
}

void MatchEventLog::OnPickUp(const inventory::ItemLootPickUpSignal& signal) {
    Print(core::Format("{0} picks up the {1}", NameOf(signal.PlayerId), app::NameOf(signal.ItemId)));
}

void MatchEventLog::OnConsumable(const weapons::ConsumableStateChangedSignal& signal) {
    // A consumable passes through several states; reporting just this one avoids a line for each
    // of them.
    if (signal.ConsumableState == weapons::EConsumableState::Action) {
        Print(core::Format("{0} uses the {1}", NameOf(signal.OwnerId), app::NameOf(signal.ConsumableId)));
    }
}

// Returns a reference, either to the nickname in the profile or to the fallback, which is static
// so that it outlives the call. Entities without a profile, such as a dealer of damage who isn't a
// player, become "Somebody".
const std::string& MatchEventLog::NameOf(core::EntityId player) const {
    static const std::string Nobody = "Somebody";
    const auto* profile = _entities.TryGet<Profile>(player);
    return profile ? profile->Nickname : Nobody;
}

void MatchEventLog::Print(const std::string& line) {
    // The time takes at least seven characters with two decimals, so 83.456 becomes "  83.46" and
    // the sentences line up until 9999.99 seconds. The line break is added here because the
    // receiver expects complete lines.
    _print(fmt::format("{:7.2f}  {}\n", _clock.GameSeconds(), line));
}

} // namespace app
