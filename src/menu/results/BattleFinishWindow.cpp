/*
 * Fills the window with the podium, the labels of the best players and the local player's own
 * result. Open copies the model, builds the scene from it, updates each label and then starts the
 * countdown. The buttons connected in Subscribe use that copy later, long after the argument of
 * Open may be gone.
 */
#include "menu/results/BattleFinishWindow.h"

namespace menu {

using namespace platform;

void BattleFinishUserView::Init(const meta::BattleFinishPlayerData* player, bool hasTeams) {
    const bool hasTeam = player && hasTeams;
    // The check for null has to come first, because the last case reads the player. An empty place
    // gets a transparent colour, and a match without teams a neutral one.
    const Color side = !player            ? Color{0, 0, 0, 0}
                       : !hasTeams        ? Style::Lighter(Style::Raised, 0.2f)
                       : player->IsFriend ? Style::Armour
                                          : Style::Bad;
    _team.Object().SetActive(hasTeam);
    if (player) {
        _team.Set(player->IsFriend ? "Windows/Results.OwnTeam" : "Windows/Results.EnemyTeam");
        _team.color = Style::Lighter(side, 0.75f);
    }
    _background.tint = {Style::Faded(side, 0.72f), Style::Faded(side, 0.42f)};
    _own.Object().SetActive(player && player->IsLocal);
    _best.Object().SetActive(player && player->IsMVP);
    // Makes room for the star, which ends at 12 + 26 = 38, so the text starts 8 units after it.
    const float left = player && player->IsMVP ? 46 : 16;
    // With a team the name moves into the upper part of the label, and the team's name takes the
    // part from 31 downwards. Without one the name gets nearly the full height.
    _nickname.Area().placement = Placement::Inside(left, hasTeam ? 3 : 0, 76, hasTeam ? 27 : 4);
    _team.Area().placement = Placement::Inside(left, 31, 76, 7);
    _nickname.Set(Plain(player ? player->Profile.Nickname : ""));
    _score.Set(Plain(player ? Grouped(player->Score) : "-"));
}

void LocalPlayerResultView::Show(const std::optional<PlayerTableRowRecord>& own, bool isOnPodium) {
    _area.Object().SetActive(own.has_value());
    if (own) {
        // value() is called without a check, so isOnPodium may be true only for places that have a
        // medal colour.
        _medal.tint = isOnPodium ? MedalColorOf(own->Place).value() : Style::FaintTextColor;
        _place.Set(Plain(own->Place));
        _score.Set({"Windows/Results.OwnScore", {{"score", own->Score}, {"kills", own->Kills}}});
    }
}

Stage& BattleFinishWindowView::AddPodium(Rectangle& window) {
    Stage& stage = AddStage(window, Placement::Middle(PodiumSize, {0, 24}));
    // The podium is only looked at here: it takes no touches and can't be turned.
    stage.Object().Get<Rectangle>().isTouchable = false;
    stage.canBeTurned = false;
    stage.startYaw = 180;
    return stage;
}

void BattleFinishWindowView::ShowPodium(const std::function<void(SceneObject&)>& build) {
    constexpr float ForRaisedArms = 0.25f;
    podium.Show("Podium", build);
    podium.LookAt(nullptr, {.yaw = podium.startYaw, .width = VisibleMetres, .shift = {0, ForRaisedArms, 0}});
}

BattleFinishUserView& BattleFinishWindowView::AddUser(float side) {
    constexpr float Below = 230; // UI units from the centre of the window down to the players' names
    constexpr float UnitsPerMetre = PodiumSize.x / VisibleMetres;
    // Converts metres on the podium to UI units, so that each label is below its player. 930 / 6
    // gives 155 units per metre, and `side` is -1, 0 or 1.
    return AddRectangle(window, "User", Placement::Middle({272, 60}, {side * Podium::Spacing * UnitsPerMetre, -Below}))
        .Object()
        .Add<BattleFinishUserView>();
}

void BattleFinishWindowPresenter::Open(const meta::BattleFinishModel& model) {
    _model = model;
    view.background.ShowImage(_location.Picture());
    view.header.Show(model, _mode);
    view.ShowPodium([&](SceneObject& podium) { _podium.Build(podium, model.BestPlayers); });
    const std::optional<PlayerTableRowRecord> own = _players.Own();
    // Places count from 1, so with three best players the places 1 to 3 are on the podium. Without
    // an own row this is false.
    const bool isOnPodium = own && own->Place <= std::ssize(model.BestPlayers);
    view.own.Show(own, isOnPodium);
    // Goes through all labels rather than all players, so that places without a player get null
    // and are shown as empty.
    for (size_t i = 0; i < view.users.size(); ++i) {
        const auto* player = i < model.BestPlayers.size() ? &model.BestPlayers[i] : nullptr;
        view.users[i]->Init(player, !model.SingleTable);
    }
    if (isOnPodium) {
        _sounds.Play(shell::EUiAudioClipKind::MedalsRewards);
    }
    _countdown.Start();
    if (model.GameResult.Result == match::ERoundResult::Win) {
        view.confetti.Throw();
    }
}

void BattleFinishWindowPresenter::Subscribe() {
    view.pause.OnClick.Subscribe(subscribed, _windows.Window<shell::IMatchMenu>().OpenDeferred());
    view.results.OnClick.Subscribe(subscribed, [this] {
        reports::SendUiButtonEvent(_analytics, "battle_finish", "results");
        _windows.Window<GameStatisticResultWindowPresenter, meta::BattleFinishModel>().Open(_model);
    });
    _countdown.ContinueToEarnings(subscribed, "battle_finish", view.clock, view.next, _model.GameResult);
}

} // namespace menu
