/*
 * Lays out the debugging panel that spawns bots and inspects or drives one selected player, and
 * adds two smaller panels on bot behaviour and boredom. OnGui runs from the spawning controls
 * through the selector to the details of the current player. Spawning and consumable changes
 * travel as debug commands, simulated actions go to the input handler, and AI switches go to the
 * AI controller. Between layouts, ray callbacks remember what the local player aims at, and
 * consumable signals mark a test consumable as finished so that LateUpdate can put the original
 * back.
 */
#include "debugging/panels/BotsDebugPanel.h"

#include "bots/AiSettings.h"
#include "bots/difficulty/Boredom.h"
#include "core/text/StringExtensions.h"
#include "debugging/BotGizmos.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "debugging/panels/WorldPanels.h"
#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "weapons/Arms.h"

namespace debugging {

using bots::AiComponent;
using core::EntityId;
using core::Vector3;
using game::EPlayerTeam;
using inventory::EAbilityState;
using players::Character;
using players::EInputCommand;
using players::Player;
using weapons::Consumable;

namespace {

// Keeps the order of the range, so an index into the result is also an index into the source.
template <class Range>
std::vector<std::string> TextsOf(const Range& values) {
    std::vector<std::string> texts;
    for (const auto& value : values) {
        texts.push_back(value.ToText());
    }
    return texts;
}

} // namespace

// The id, skin and team lists are built once here, and the spawning controls then pick from them
// by index. Skins belong to the game mode that is current at this moment. The selector is given
// the same `selection` object from which Update reads the player to mark.
BotsDebugPanel::BotsDebugPanel(core::EntitiesContext& entities, const bots::IAiModelDatabase& models,
                               const match::ICommonSettingsHelper& modes, core::INonSyncRandomProvider& random,
                               players::ILocalPlayerInfoFactory& factory, const players::IPlayersInfoDatabase& infos,
                               bots::IAiController& ai, const bots::ISensoryMemoryController& senses,
                               bots::IPlayerPriority& priorities, DebugPlayersController& selection,
                               const battle::ILocalPlayerProvider& localPlayer,
                               battle::ICameraSwitchController& cameras, battle::TpsCameraController& shoulder,
                               players::IPlayerInputHandler& input, match::IDebugCommandHandler& commands,
                               const players::MatchInfo& info, platform::DebugLines& lines)
    : _entities(entities),
      _random(random),
      _factory(factory),
      _infos(infos),
      _ai(ai),
      _senses(senses),
      _priorities(priorities),
      _selection(selection),
      _localPlayer(localPlayer),
      _cameras(cameras),
      _shoulder(shoulder),
      _input(input),
      _commands(commands),
      _info(info),
      _lines(lines),
      _selector(entities, infos, selection),
      _aiSkins(TextsOf(models.GetGameModeSettings(modes.CurrentGameMode()).Skins)),
      _teams(NamesOf<EPlayerTeam>()) {
    for (const bots::AiModel& model : models.Models()) {
        // The cast makes the call start from the base class TextId, so a ToText that merely hides
        // it in AiId is not picked. Spawn later hands this text to the factory.
        _aiIds.push_back(static_cast<const core::TextId<bots::AiId>&>(model.Id).ToText());
    }
}

// Marks the selected player with a small white sphere. A player without a transform is skipped,
// which also covers a selection that no longer exists.
void BotsDebugPanel::Update(float) {
    constexpr float Radius = 0.25f;
    if (const auto* position = _entities.TryGet<physics::PhysTransform>(_selection.GetSelectedPlayer())) {
        GroundPen(_lines).Sphere(position->Position(), Radius, {1, 1, 1});
    }
}

void BotsDebugPanel::OnGui(Gui& gui) {
    {
        // The group lasts until the end of this block. It spans the spawning controls and the AI
        // switch, but not the selection below.
        const Gui::Group changes = Changes(gui, _info);
        LayOutSpawning(gui);
        // The toggle is drawn from the controller's own state and returns the new one. Comparing
        // the two means that the setter runs on a click and not at every layout.
        if (const bool isOn = gui.Toggle("AI enabled (for all)", _ai.GlobalSettingIsEnabled());
            isOn != _ai.GlobalSettingIsEnabled()) {
            _ai.SetGlobalSettingIsEnabled(isOn);
        }
    }
    // Current() is used below, so an empty list has to end the layout here.
    if (_selector.Players().empty()) {
        return;
    }
    LayOutSelector(gui);
    // The selector has already handled its clicks, so folding the details away takes effect within
    // the same pass.
    if (_drawPlayerInfo) {
        LayOutPlayer(gui, _selector.Current());
    }
}

// The groups hold until their variables go out of scope, so the nesting decides which buttons are
// disabled. An empty id or skin list disables both spawn buttons, because Spawn indexes these
// lists without a check. The tutorial disables only the spawn-point button, and a missing nearby
// position only the other one.
void BotsDebugPanel::LayOutSpawning(Gui& gui) {
    const Gui::Group tint = gui.Tint({0.1f, 0.35f, 0.15f});
    _aiIndex = gui.Selector("AI", _aiIds, _aiIndex);
    _teamIndex = gui.Selector("Team", _teams, _teamIndex);
    _aiSkinIndex = gui.Selector("Skin", _aiSkins, _aiSkinIndex);
    const Gui::Group row = gui.Row();
    const Gui::Group disabled = gui.Disabled(_aiIds.empty() || _aiSkins.empty());
    {
        const Gui::Group lesson =
            gui.Disabled(_info.GameMode == game::EGameMode::Tutorial); // its map has no free spawn points
        if (gui.Button("Spawn (SP)")) {
            Spawn(std::nullopt);
        }
    }
    const std::optional<Vector3> position = FindPositionNear(_localPlayer, _entities);
    // Without this group, a press could pass an empty position to Spawn, which stands for a spawn
    // point and not for a place nearby.
    const Gui::Group alone = gui.Disabled(!position);
    if (gui.Button("Spawn (Near)")) {
        Spawn(position);
    }
}

void BotsDebugPanel::Spawn(const std::optional<Vector3>& position) {
    // The GUI works on names, so the chosen one is turned back into its enum value. Index 1, for
    // instance, takes the second name of the list.
    const auto team = core::StringConverter::ConvertFromString<EPlayerTeam>(_teams[_teamIndex]);
    const players::PlayerInfo bot = _factory.CreateBotPlayer(team, _aiIds[_aiIndex], _aiSkins[_aiSkinIndex]);
    // The zero vector is only a filler for the case in which IsAtSpawnPoint is true. The seed is
    // drawn here and travels inside the command, so it is fixed before the command is carried out.
    _commands.Do(match::AddBotCommand{.Bot = bot,
                                      .IsAtSpawnPoint = !position,
                                      .Position = position.value_or(Vector3(0, 0, 0)),
                                      .RandomSeed = _random.Next(std::numeric_limits<int32_t>::max())});
    _selector.Select(-1);
}

void BotsDebugPanel::LayOutSelector(Gui& gui) {
    if (_selector.LayOut(gui)) {
        _drawPlayerInfo = !_drawPlayerInfo;
    }
    const Gui::Group row = gui.Row();
    if (gui.Button("Select Local Player")) {
        // Relies on the local player being the first entry in the selector's list.
        _selector.Select(0);
    }
    // The button has to stand first in the condition. With the null check in front of it, it would
    // not be drawn while nothing is under aim.
    if (gui.Button("Select Player on Aim") && !_playerUnderAim.IsNull()) {
        const std::vector<EntityId> players = _selector.Players();
        // The ray reports damageables, which need not be in the list of players, so the search can
        // fail and -1 is passed then. A player found third gives index 2.
        const auto found = std::ranges::find(players, _playerUnderAim);
        _selector.Select(found == players.end() ? -1 : found - players.begin());
    }
}

// Stops early for a player whose character is missing or dead, since the rows below describe a
// living one. `bot` is null for a player without an AiComponent, and the AI switches and AI
// details are left out then.
void BotsDebugPanel::LayOutPlayer(Gui& gui, EntityId player) {
    const auto* character = _entities.TryGet<Character>(player);
    if (!character || IsDead(*character)) {
        gui.Label("Bot is Dead");
        return;
    }
    gui.Space(5);
    auto* bot = _entities.TryGet<AiComponent>(player);
    {
        const Gui::Group row = gui.Row();
        {
            const Gui::Group changes = Changes(gui, _info);
            if (bot) {
                LayOutBotSwitches(gui, *bot);
            }
            if (gui.Button("Set Fat")) {
                _commands.Do(match::SetPlayerFatCommand{player});
            }
        }
        // View concerns the camera and not the player's state, so it stays outside the group for
        // changes.
        if (gui.Button("View")) {
            ViewByCamera(_entities, player, _shoulder, _cameras);
        }
    }
    if (_entities.Count<AiComponent>() > 0) { // in a replicated match, bots have no AI on this device
        gui.Value("Target priority", core::ToText(_priorities.ComputePriority(player)));
        const Gui::Group changes = Changes(gui, _info);
        if (gui.NumberButton("Set priority", _priority)) {
            _priorities.ForceSetPriority(player, _priority);
        }
    }
    gui.Space(5);
    LayOutCommands(gui, player);
    gui.Space(5);
    const auto* ability = _entities.TryGet<inventory::ActiveAbility>(player);
    // The row remains when there is no ability, with "null" as its value. A state timer of 2.31 is
    // shown as 2.3.
    gui.Value(ability ? "Ability " + ability->ToText() : "Ability",
              ability ? core::Format("{0} - {1:F1}", ability->State, ability->StateTimer) : "null");
    if (const auto* arms = _entities.TryGet<weapons::ArmsContext>(player)) {
        gui.Value("Arms", core::Format("{0} {1:F1}", arms->CurrentState, arms->Pause));
    }
    LayOutIK(gui, _entities, player);
    if (bot) {
        LayOutAi(gui, *bot);
    }
}

// Starting and stopping go through the controller instead of writing IsEnabled, and only when the
// toggle differs from the component. Movement is a plain property that is written back at every
// layout, with its old value unless the box was clicked.
void BotsDebugPanel::LayOutBotSwitches(Gui& gui, AiComponent& bot) {
    if (const bool isOn = gui.Toggle("Bot Ai", bot.IsEnabled); isOn != bot.IsEnabled) {
        isOn ? _ai.StartAi(bot.EntityId) : _ai.StopAi(bot.EntityId);
    }
    bot.CurrentProperties.Movement = gui.Toggle("Movement", bot.CurrentProperties.Movement);
}

void BotsDebugPanel::LayOutCommands(Gui& gui, EntityId player) {
    // Held until the method returns, so it covers all the buttons here, including those after the
    // early return for a missing consumable.
    const Gui::Group changes = Changes(gui, _info);
    const auto button = [&](std::string_view caption, EInputCommand command) {
        if (gui.Button(caption)) {
            _input.SetInputCommand(player, command);
        }
    };
    const auto* ability = _entities.TryGet<inventory::ActiveAbility>(player);
    {
        // The null test comes first because the state is read through the pointer. An ability in
        // cooldown counts as usable, as the press sends ReadyAbilityCommand ahead of the input. An
        // active one counts only if it can be interrupted.
        const bool isUsable =
            ability && (ability->State == EAbilityState::Ready || ability->State == EAbilityState::Cooldown ||
                        (ability->State == EAbilityState::Active && ability->IsInterruptable()));
        const Gui::Group disabled = gui.Disabled(!isUsable);
        // Testing isUsable again after the button keeps a press from having an effect while the
        // group is disabled, whatever the GUI returns.
        if (gui.Button(ability ? core::Format("Use '{0}' Ability", ability->ToText()) : "Ability not selected") &&
            isUsable) {
            _commands.Do(match::ReadyAbilityCommand{player});
            _input.SetInputCommand(player, EInputCommand::UseActiveAbility);
        }
    }
    {
        const Gui::Group row = gui.Row();
        button("Attack", EInputCommand::Attack);
        button("Quick Attack", EInputCommand::QuickAttack);
        button("Jump", EInputCommand::Jump);
    }
    {
        const Gui::Group row = gui.Row();
        button("Weapon Reload", EInputCommand::Reload);
        button("Weapon Change", EInputCommand::ChangeWeapon);
    }
    const auto* consumable = _entities.TryGet<Consumable>(player);
    // The rest needs this component. UseCustomConsumable dereferences it unchecked and relies on
    // this return.
    if (!consumable) {
        return;
    }
    if (!consumable->ConsumableId.IsNull()) {
        constexpr std::string_view Kind = "Consumable.";
        std::string name = consumable->ConsumableId.ToText();
        // Shortens the caption, so that "Consumable.Abc" becomes "Abc". An id without this text is
        // shown whole.
        if (const size_t start = name.find(Kind); start != name.npos) {
            name.erase(start, Kind.size());
        }
        button(core::Format("Use selected consumable '{0} x{1}'", name, consumable->Quantity),
               EInputCommand::UseConsumable);
    }
    // These two buttons are offered even if no consumable is selected, because UseCustomConsumable
    // puts its own id into the component.
    const Gui::Group row = gui.Row();
    if (gui.Button("Use Grenade")) {
        UseCustomConsumable(player, inventory::ItemsConst::Grenade);
    }
    if (gui.Button("Use Battery")) {
        UseCustomConsumable(player, inventory::ItemsConst::Battery);
    }
}

// Expects the bot to have a character, a Player component and a sensory memory, which are used
// without a check. LayOutPlayer calls this after it has found the character and the AiComponent.
void BotsDebugPanel::LayOutAi(Gui& gui, const AiComponent& bot) {
    const Character& character = players::GetCharacter(_entities, bot.EntityId);
    const auto number = [](float value) { return core::Format("{0:F1}", value); };
    std::vector<EntityId> sensed;
    _senses.FillListOfRecentlySensedOpponents(*bot.SensoryMemory, sensed);
    gui.Label("<b>AI Info:</b>");
    const core::PlayerId player = _entities.Get<Player>(bot.EntityId)->Id;
    gui.Value("Kinetic", _infos.Get(player).LoadoutInfo.KineticAbility.ToText());
    gui.Value("Model", bot.ModelId.ToText());
    gui.Value("Team", core::ToText(character.Team));
    gui.Value("Role", core::ToText(bot.Role));
    gui.Value("Health", number(character.Health));
    gui.Value("Armor", number(character.Armor));
    gui.Value("Current.DamageMultiplier", number(bot.CurrentProperties.DamageMultiplier));
    gui.Value("Current.BotsDamageMultiplier", number(bot.CurrentProperties.DamageToBotsMultiplier));
    gui.Value("SensedPlayers", core::ToText(sensed.size()));
    // The two times below are measured against this enemy, not against whoever was sensed last.
    const EntityId enemy = bot.SensoryMemory->CurrentEnemyTarget;
    gui.Value("Enemy", enemy.ToText());
    gui.Value("Seconds since sensed", number(_senses.GetTimeSinceLastSensed(*bot.SensoryMemory, enemy)));
    gui.Value("Seconds since hit by it", number(_senses.GetTimeSinceLastDamaged(*bot.SensoryMemory, enemy)));
}

// Lends the player one use of another item. The component is copied, the untouched copy is kept in
// `_customConsumable`, and an altered one is sent by command. OnConsumableStateChange then notices
// the end of the use, and LateUpdate sends the untouched copy back.
void BotsDebugPanel::UseCustomConsumable(EntityId player, const inventory::ItemId& id) {
    Consumable consumable = *_entities.Get<Consumable>(player);
    const bool isIdle = consumable.UseState == weapons::EConsumableState::Ready ||
                        consumable.UseState == weapons::EConsumableState::Cooldown;
    // A use in progress must not be overwritten, and there is room for one saved original only. A
    // second test would save the lent item as the player's own. If the owner of the pending test
    // no longer has a Consumable, its record may be replaced.
    if (!isIdle || (_customConsumable && _entities.Has<Consumable>(_customConsumable->Owner))) {
        return;
    }
    // Has to come before the changes below, or the lent item would be saved as the original.
    // IsOver starts as false by its default.
    _customConsumable = {player, consumable};
    consumable.ConsumableId = id;
    consumable.UseState = weapons::EConsumableState::Use;
    consumable.CooldownTimer = 0;
    consumable.Quantity = consumable.CurrentUsesCount = 1;
    _commands.Do(match::SetConsumableCommand{player, consumable});
}

void BotsDebugPanel::OnConsumableStateChange(const weapons::ConsumableStateChangedSignal& signal) {
    using enum weapons::EConsumableState;
    if (_customConsumable && signal.OwnerId == _customConsumable->Owner) {
        // The flag is only ever raised here, so a later state cannot undo a finished use.
        // Restoring waits for LateUpdate and does not happen in the middle of the signal.
        _customConsumable->IsOver |=
            // Ready means that the use was interrupted.
            signal.ConsumableState == Cooldown || signal.ConsumableState == Ready;
    }
}

void BotsDebugPanel::LateUpdate(float) {
    if (_customConsumable && _customConsumable->IsOver) {
        _commands.Do(match::SetConsumableCommand{_customConsumable->Owner, _customConsumable->Original});
        // Without the reset, the original would be sent again at every LateUpdate, and the next
        // test would be refused while the owner has a Consumable.
        _customConsumable.reset();
    }
}

void BotsDebugPanel::OnDamageableUnderRay(EntityId playerId, EntityId damageableId, float) {
    // The callback names the player who aims, so the rays of others are filtered out. The id stays
    // until the local player's ray leaves a damageable.
    if (_localPlayer.IsLocal(playerId)) {
        _playerUnderAim = damageableId;
    }
}

void BotsDebugPanel::OnDamageableExitRay(EntityId playerId, EntityId) {
    if (_localPlayer.IsLocal(playerId)) {
        // With a null id, a press on "Select Player on Aim" leaves the selection as it is.
        _playerUnderAim = EntityId::Null;
    }
}

namespace {

/// Shows the running actions of each living bot's behaviour tree above its head.
struct Behaviors {
    // Kept between layouts, which is why the call operator below is not const.
    bool showsArms = false;

    void operator()(Gui& gui, core::EntitiesContext& entities, platform::DebugLines& lines) {
        constexpr float LabelYOffset = 2;
        showsArms = gui.Toggle("Show ArmsFSM", showsArms);
        for (const AiComponent& bot : entities.Values<AiComponent>()) {
            if (!IsAlive(entities, bot)) {
                continue;
            }
            std::string text = bot.IsEnabled ? CurrentActionsOf(bot) : "AI Disabled";
            if (const auto* arms = entities.TryGet<weapons::ArmsContext>(bot.EntityId); arms && showsArms) {
                text += core::Format("\nArms:{0} {1:F1}", arms->CurrentState, arms->Pause);
            }
            // The label sits two units above the bot's position, so a bot at height 1 gets its
            // text at height 3. It is added during the layout itself and not in an update.
            lines.AddLabel(bot.Transform->Position() + Vector3(0, LabelYOffset, 0), text, {1, 1, 1});
        }
    }
};

/// Lists players who are bored because no bot is after them, and the bots that were sent to entertain them.
struct Boredom {
    void operator()(Gui& gui, const bots::AiSettings& settings, const bots::BoredomDetectionController& detection,
                    const bots::BoredomDirector& director) const {
        gui.Label("<b>Bored bots</b>");
        if (!settings.BoredomDetectionEnabled) {
            return gui.Label("Disabled");
        }
        // Records may exist for players who are not bored, so an empty container is not the test
        // for the closing message. The flag tells whether a row was printed.
        bool hasBoredBots = false;
        for (const auto& [player, info] : detection.GetBoredomInfos()) {
            if (info.Bored) {
                // A null result means that the director holds no entry for this player.
                const auto* sent = director.EntertainingBots().Find(player);
                gui.Value(core::Format("Id: {0}", player), sent ? core::Join(*sent, ", ") : "not assigned");
                hasBoredBots = true;
            }
        }
        if (!hasBoredBots) {
            gui.Label("Nobody gets bored");
        }
    }
};

} // namespace

// BotsDebugPanel is bound as a class because it also takes part in updates and listens to rays and
// consumables. The two structs need no more than a call operator and a title.
void AddBotPanels(core::Container& match) {
    match.Bind<BotsDebugPanel>();
    AddPanel<Behaviors>(match, "Behaviors");
    AddPanel<Boredom>(match, "Boredom Info");
}

} // namespace debugging
