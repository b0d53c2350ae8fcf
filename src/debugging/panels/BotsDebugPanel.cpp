#include "debugging/panels/BotsDebugPanel.h"

#include "battle/players/BodyView.h"
#include "battle/players/animation/BodyIK.h"
#include "core/math/QuaternionUtility.h"
#include "debugging/BotGizmos.h"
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

template <class E>
std::vector<std::string> NamesOf() {
    std::vector<std::string> names;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>(
        [&](auto value) { names.push_back(value.name); });
    return names;
}

template <class Range>
std::vector<std::string> TextsOf(const Range& values) {
    std::vector<std::string> texts;
    for (const auto& value : values) {
        texts.push_back(value.ToText());
    }
    return texts;
}

} // namespace

BotsDebugPanel::BotsDebugPanel(core::EntitiesContext& entities, const bots::IAiModelDatabase& models,
                               const match::ICommonSettingsHelper& modes, players::IPlayersSpawner& spawner,
                               players::ILocalPlayerInfoFactory* factory, players::IPlayersInfoDatabase& infos,
                               bots::IAiController& ai, const bots::ISensoryMemoryController& senses,
                               DebugPlayersController& selection, const battle::ILocalPlayerProvider& localPlayer,
                               battle::ICameraSwitchController& cameras, battle::TpsCameraController& shoulder,
                               players::IPlayerInputHandler& input, inventory::IActiveAbilitiesController& abilities,
                               players::ICharacterController& characters, PlayerClientCheatsApplicator& cheats,
                               platform::DebugLines& lines)
    : _entities(entities),
      _spawner(spawner),
      _factory(factory),
      _infos(infos),
      _ai(ai),
      _senses(senses),
      _selection(selection),
      _localPlayer(localPlayer),
      _cameras(cameras),
      _shoulder(shoulder),
      _input(input),
      _abilities(abilities),
      _characters(characters),
      _cheats(cheats),
      _lines(lines),
      _aiSkins(TextsOf(models.GetGameModeSettings(modes.CurrentGameMode()).Skins)),
      _teams(NamesOf<EPlayerTeam>()) {
    for (const bots::AiModel& model : models.Models()) {
        _aiIds.push_back(static_cast<const core::TextId<bots::AiId>&>(model.Id).ToText());
    }
}

std::vector<EntityId> BotsDebugPanel::Players() const {
    std::vector<EntityId> players;
    for (const Player& player : _entities.Values<Player>()) {
        players.push_back(player.EntityId);
    }
    return players;
}

void BotsDebugPanel::Update(float) {
    constexpr float Radius = 0.25f;
    if (const auto* place = _entities.TryGet<physics::PhysTransform>(_selection.GetSelectedPlayer())) {
        GroundPen(_lines).Sphere(place->Position(), Radius, {1, 1, 1});
    }
}

void BotsDebugPanel::OnGui(Gui& gui) {
    if (_factory) {
        LayOutSpawning(gui);
    }
    if (const bool isOn = gui.Toggle("AI enabled (for all)", _ai.GlobalSettingIsEnabled());
        isOn != _ai.GlobalSettingIsEnabled()) {
        _ai.SetGlobalSettingIsEnabled(isOn);
    }
    const std::vector<EntityId> players = Players();
    if (players.empty()) {
        return;
    }
    LayOutSelector(gui, players);
    if (_drawPlayerInfo) {
        LayOutPlayer(gui, players[_currentIndex]);
    }
}

void BotsDebugPanel::LayOutSpawning(Gui& gui) {
    const Gui::Group tint = gui.Tint({0.1f, 0.35f, 0.15f});
    _aiIndex = gui.Selector("AI", _aiIds, _aiIndex);
    _teamIndex = gui.Selector("Team", _teams, _teamIndex);
    _aiSkinIndex = gui.Selector("Skin", _aiSkins, _aiSkinIndex);
    const Gui::Group row = gui.Row();
    const Gui::Group disabled = gui.Disabled(_aiIds.empty() || _aiSkins.empty());
    if (gui.Button("Spawn (SP)")) {
        const players::PlayerInfo info = CreateBotPlayerInfo();
        const auto [position, rotation] = _spawner.GetNextSpawnPoint(info.Team);
        Spawn(position, rotation, info);
    }
    const auto* own = _entities.TryGet<physics::PhysTransform>(_localPlayer.EntityId());
    const Gui::Group alone = gui.Disabled(!own);
    if (gui.Button("Spawn (Near)")) {
        const Vector3 ahead = core::QuaternionUtility::Rotate(own->Rotation(), {0, 0, 2});
        Spawn(own->Position() + ahead, core::Quaternion::getIdentity(), CreateBotPlayerInfo());
    }
}

players::PlayerInfo BotsDebugPanel::CreateBotPlayerInfo() {
    const auto team = core::StringConverter::ConvertFromString<EPlayerTeam>(_teams[_teamIndex]);
    const players::PlayerInfo info = _factory->CreateBotPlayer(team, _aiIds[_aiIndex], _aiSkins[_aiSkinIndex]);
    _infos.Add(info.Id, info);
    return info;
}

void BotsDebugPanel::Spawn(const Vector3& position, const core::Quaternion& rotation, const players::PlayerInfo& info) {
    _spawner.Spawn(info, position, rotation);
    SetCurrentPlayer(Players(), -1);
}

void BotsDebugPanel::SetCurrentPlayer(const std::vector<EntityId>& players, std::ptrdiff_t index) {
    const std::ptrdiff_t count = std::ssize(players);
    _currentIndex = static_cast<size_t>((index < 0 ? count - 1 : index) % count);
    _selection.SelectPlayer(players[_currentIndex]);
}

std::string BotsDebugPanel::Describe(EntityId player) const {
    const core::PlayerId id = _entities.Get<Player>(player)->Id;
    return core::Format("{0} ({1}{2})", _infos.Get(id).Name, id.Value, player);
}

void BotsDebugPanel::LayOutSelector(Gui& gui, const std::vector<EntityId>& players) {
    constexpr float Arrow = 20;
    // Somebody may have left: the selected one stays selected, or another takes its place.
    if (const auto selected = std::ranges::find(players, _selection.GetSelectedPlayer()); selected != players.end()) {
        _currentIndex = static_cast<size_t>(selected - players.begin());
    } else {
        _currentIndex = std::min(_currentIndex, players.size() - 1);
        if (!_selection.GetSelectedPlayer().IsNull()) {
            _selection.SelectPlayer(players[_currentIndex]);
        }
    }
    const auto index = static_cast<std::ptrdiff_t>(_currentIndex);
    {
        const Gui::Group row = gui.Row();
        if (gui.Button("<-", Arrow)) {
            SetCurrentPlayer(players, index - 1);
        }
        if (gui.Button(core::Format("{0}/{1} {2}", index + 1, players.size(), Describe(players[_currentIndex])))) {
            _drawPlayerInfo = !_drawPlayerInfo;
        }
        if (gui.Button("->", Arrow)) {
            SetCurrentPlayer(players, index + 1);
        }
    }
    const Gui::Group row = gui.Row();
    if (gui.Button("Select Local Player")) {
        SetCurrentPlayer(players, 0);
    }
    if (gui.Button("Select Player on Aim") && !_playerUnderAim.IsNull()) {
        const auto found = std::ranges::find(players, _playerUnderAim);
        SetCurrentPlayer(players, found == players.end() ? -1 : found - players.begin());
    }
}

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
        if (bot) {
            LayOutBotSwitches(gui, *bot);
        }
        if (gui.Button("Set Fat")) {
            _cheats.SetPlayerFat(player);
        }
        if (gui.Button("View")) {
            ViewByCamera(_entities, player, _shoulder, _cameras);
        }
    }
    gui.Space(5);
    LayOutCommands(gui, player);
    gui.Space(5);
    const auto* ability = _entities.TryGet<inventory::ActiveAbility>(player);
    gui.Value(ability ? "Ability " + ability->ToText() : "Ability",
              ability ? core::Format("{0} - {1:F1}", ability->State, ability->StateTimer) : "null");
    if (const auto* arms = _entities.TryGet<weapons::ArmsContext>(player)) {
        gui.Value("Arms", core::Format("{0} {1:F1}", arms->CurrentState, arms->Pause));
    }
    if (const auto* body = _entities.TryGet<battle::BodyView>(player); body && body->TpsCharacterIK) {
        gui.Value("IK Active", core::ToText(body->TpsCharacterIK->IsIKActive()));
    }
    if (bot) {
        LayOutMind(gui, *bot);
    }
}

void BotsDebugPanel::LayOutBotSwitches(Gui& gui, AiComponent& bot) {
    if (const bool isOn = gui.Toggle("Bot Ai", bot.IsEnabled); isOn != bot.IsEnabled) {
        isOn ? _ai.StartAi(bot.EntityId) : _ai.StopAi(bot.EntityId);
    }
    bot.CurrentProperties.Movement = gui.Toggle("Movement", bot.CurrentProperties.Movement);
}

void BotsDebugPanel::LayOutCommands(Gui& gui, EntityId player) {
    const auto button = [&](std::string_view caption, EInputCommand command) {
        if (gui.Button(caption)) {
            _input.SetInputCommand(player, command);
        }
    };
    const auto* ability = _entities.TryGet<inventory::ActiveAbility>(player);
    {
        const bool isUsable =
            ability && (ability->State == EAbilityState::Ready || ability->State == EAbilityState::Cooldown ||
                        (ability->State == EAbilityState::Active && ability->IsInterruptable()));
        const Gui::Group disabled = gui.Disabled(!isUsable);
        if (gui.Button(ability ? core::Format("Use '{0}' Ability", ability->ToText()) : "Ability not selected") &&
            isUsable) {
            if (ability->State == EAbilityState::Cooldown) {
                _abilities.CompleteCooldownForAbility(player);
            }
            _characters.AddAbilityCharge(player, 1000, true);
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
    if (!consumable) {
        return;
    }
    if (!consumable->ConsumableId.IsNull()) {
        constexpr std::string_view Kind = "Consumable.";
        std::string name = consumable->ConsumableId.ToText();
        if (const size_t start = name.find(Kind); start != name.npos) {
            name.erase(start, Kind.size());
        }
        button(core::Format("Use selected consumable '{0} x{1}'", name, consumable->Quantity),
               EInputCommand::UseConsumable);
    }
    const Gui::Group row = gui.Row();
    if (gui.Button("Use Grenade")) {
        UseCustomConsumable(player, inventory::ItemsConst::Grenade);
    }
    if (gui.Button("Use Battery")) {
        UseCustomConsumable(player, inventory::ItemsConst::Battery);
    }
}

void BotsDebugPanel::LayOutMind(Gui& gui, const AiComponent& bot) {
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
    gui.Value("Enemy", bot.SensoryMemory->CurrentEnemyTarget.ToText());
}

void BotsDebugPanel::UseCustomConsumable(EntityId player, const inventory::ItemId& id) {
    Consumable& consumable = *_entities.Get<Consumable>(player);
    const bool isIdle = consumable.UseState == weapons::EConsumableState::Ready ||
                        consumable.UseState == weapons::EConsumableState::Cooldown;
    if (!isIdle || (_customConsumable && _entities.Has<Consumable>(_customConsumable->Owner))) {
        return;
    }
    _customConsumable = {player, {}};
    consumable.CopyTo(_customConsumable->Own);
    consumable.ConsumableId = id;
    consumable.UseState = weapons::EConsumableState::Use;
    consumable.CooldownTimer = 0;
    consumable.Quantity = consumable.CurrentUsesCount = 1;
}

void BotsDebugPanel::OnConsumableStateChange(const weapons::ConsumableStateChangedSignal& signal) {
    using enum weapons::EConsumableState;
    const bool isOver = signal.ConsumableState == Cooldown || signal.ConsumableState == Ready; // ready: broken off
    if (!_customConsumable || signal.OwnerId != _customConsumable->Owner || !isOver) {
        return;
    }
    if (auto* consumable = _entities.TryGet<Consumable>(signal.OwnerId)) {
        _customConsumable->Own.CopyTo(*consumable);
    }
    _customConsumable.reset();
}

void BotsDebugPanel::OnDamageableUnderRay(EntityId playerId, EntityId damageableId, float) {
    if (_localPlayer.IsLocal(playerId)) {
        _playerUnderAim = damageableId;
    }
}

void BotsDebugPanel::OnDamageableExitRay(EntityId playerId, EntityId) {
    if (_localPlayer.IsLocal(playerId)) {
        _playerUnderAim = EntityId::Null;
    }
}

void BehaviorsDebugPanel::OnGui(Gui& gui) {
    constexpr float LabelYOffset = 2;
    _showFsm = gui.Toggle("Show ArmsFSM", _showFsm);
    for (const AiComponent& bot : _entities.Values<AiComponent>()) {
        if (!IsAlive(_entities, bot)) {
            continue;
        }
        std::string text = bot.IsEnabled ? DoingOf(bot) : "AI Disabled";
        if (const auto* arms = _entities.TryGet<weapons::ArmsContext>(bot.EntityId); arms && _showFsm) {
            text += core::Format("\nArms:{0} {1:F1}", arms->CurrentState, arms->Pause);
        }
        _lines.AddLabel(bot.Transform->Position() + Vector3(0, LabelYOffset, 0), text, {1, 1, 1});
    }
}

} // namespace debugging
