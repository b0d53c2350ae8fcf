/*
 * Builds samples of the battle HUD that run on invented data: one page with twelve labelled cells,
 * and a complete screen for either keys or touch. The helpers create views on rectangles, and a
 * periodic component then feeds them through two callbacks, one on a fixed beat with a running
 * count and one on every frame. Several of the functions that add a part serve both the cells and
 * the complete screen, as they need only a rectangle. Callbacks refer to views in the scene, so
 * these must live as long as the rectangle that carries the component.
 */
#include "gallery/FightPage.h"

#include "battle/hud/markers/CaptureIndicators.h"
#include "battle/hud/markers/CharacterIndicators.h"
#include "battle/hud/markers/DamagePopups.h"
#include "battle/hud/markers/TargetCaptureIndicators.h"
#include "battle/hud/panels/AbilityButton.h"
#include "battle/hud/panels/AnnouncementPanel.h"
#include "battle/hud/panels/BottomPanel.h"
#include "battle/hud/panels/CombatLog.h"
#include "battle/hud/panels/ConsumablesButton.h"
#include "battle/hud/panels/CrosshairPanel.h"
#include "battle/hud/panels/LootPopUp.h"
#include "battle/hud/panels/MiniMap.h"
#include "battle/hud/panels/SettingsButton.h"
#include "battle/hud/panels/SniperScope.h"
#include "battle/hud/panels/TopButtons.h"
#include "battle/hud/panels/TouchPanels.h"
#include "battle/hud/screen/ScreenFeedback.h"
#include "battle/modes/DominationPanel.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "gallery/Yard.h"

#include <cmath>
#include <numbers>

namespace gallery {

using namespace platform;
using namespace battle;
namespace Style = platform::Style;

namespace {

constexpr Color OwnColor{0.10f, 0.40f, 0.98f};
constexpr Color EnemyColor{0.98f, 0.22f, 0.08f};

/// Calls `play` every `seconds`, and passes the number of earlier calls. Calls `show` every frame, and passes the total
/// time and the time since the last frame, in seconds.
class PeriodicCallback final : public Component {
public:
    using Play = std::function<void(int)>;
    using Show = std::function<void(float, float)>;

    PeriodicCallback(float seconds, Play play, Show show)
        : _period(seconds), _play(std::move(play)), _show(std::move(show)) {}

    void OnUpdate(float deltaSeconds) override {
        constexpr float Calm = 0.5f; // seconds for which the initial state is shown before the first call
        // Call number n is due at 0.5 + n * period, computed from the count, so rounding errors do
        // not add up. The loop catches up after a long frame: with a period of 2, a jump from 0.4
        // to 2.6 seconds makes calls 0 and 1 in one frame. An empty `play` skips the loop.
        for (_seconds += deltaSeconds; _play && _seconds >= Calm + static_cast<float>(_count) * _period;) {
            _play(_count++);
        }
        // Runs after the calls above, so on a frame with both, `show` works on the state that
        // `play` has just set.
        if (_show) {
            _show(_seconds, deltaSeconds);
        }
    }

private:
    // Must be above zero when `play` is set, or the loop in OnUpdate would not end.
    const float _period;
    const Play _play;
    const Show _show;
    float _seconds = 0;
    int _count = 0;
};

/// Returns a value that goes from 0 to 1 and back once per period.
float Swing(float seconds, float period) {
    // Starts at 0, because the cosine is 1 there. With a period of 3, the value is 0.5 at 0.75
    // seconds, 1 at 1.5 seconds and 0 again at 3.
    return (1 - std::cos(2 * std::numbers::pi_v<float> * seconds / period)) / 2;
}

/// A grid of cells. Each shows one part of the screen, or the whole screen at a small scale.
class Cells {
public:
    explicit Cells(Rectangle& canvas) : _canvas(canvas) {}

    static constexpr int Columns = 4;
    // Cells are placed 320 by 240 apart, so this size leaves a gap of 8 between neighbours.
    static constexpr Vector2 Size{312, 232};

    Rectangle& Add(std::string_view name, float scale = 1) {
        // Counts columns and rows from the centre of the canvas, from the top left. The sixth cell
        // has the index 5, so column 1 and row 1, which gives -0.5 and 0 and thus the position
        // -160, 0. The rows are centred for exactly three of them.
        const Vector2 position{static_cast<float>(_count % Columns) - 1.5f, 1 - static_cast<float>(_count / Columns)};
        ++_count;
        Rectangle& cell = AddRectangle(_canvas, name, Placement::Middle(Size, {position.x * 320, position.y * 240}));
        cell.clips = true;
        AddImage(cell, Placement::Fill(), Sprite::Line(0, 1), Style::Edge);
        // The size is divided by the scale and the object then shrunk by it, so the screen still
        // fills the cell, but its content is laid out on a larger area. A scale of 0.32 gives 975
        // by 725.
        Rectangle& screen = AddRectangle(cell, "Screen", Placement::Middle(Size * (1 / scale)));
        screen.Object().SetLocalScale({scale, scale, 1});
        // The caption belongs to the cell, not to the scaled screen, so it has the same size in
        // all cells.
        AddText(cell, Placement::Bottom(20, 6, 2), Plain(name), TextOf(Style::Small)).Area().hasShadow = true;
        return screen;
    }

private:
    Rectangle& _canvas;
    int _count = 0;
};

// Creates a rectangle that fills the given one, and attaches the view to that rectangle's own
// object. The scene owns the view; callers keep only a reference.
template <class View>
View& AddPanelView(Rectangle& cell) {
    Rectangle& area = AddRectangle(cell, "Panel", Placement::Fill());
    return area.Object().Add<View>(area);
}

// The rectangle has no size of its own and starts in the middle, so positions are offsets from the
// centre of the cell.
template <class View>
View& AddMarker(Rectangle& cell, Vector2 position, float distance) {
    Rectangle& area = AddRectangle(cell, "Marker", Placement::Middle({}));
    View& view = area.Object().Add<View>(area);
    view.PlaceAt(position, distance);
    return view;
}

// Adds a new component on each call. On the complete screen several parts do this on the same
// rectangle, and each component keeps its own time and count.
void Play(Rectangle& cell, float seconds, PeriodicCallback::Play play, PeriodicCallback::Show show = {}) {
    cell.Object().Add<PeriodicCallback>(seconds, std::move(play), std::move(show));
}

void AddCrosshairs(Rectangle& cell) {
    // Static, so that the pointers to its elements, passed to Find below, stay valid after this
    // function returns.
    static const std::vector<inventory::WeaponInstance> weapons = [] {
        using enum inventory::EWeaponType;
        std::vector<inventory::WeaponInstance> all;
        for (const auto type :
             {Rifle, Pistol, Shotgun, SniperRifle, SubmachineGun, MachineGun, RocketLauncher, Melee, Fists}) {
            all.emplace_back().Type = type;
        }
        return all;
    }();
    // Both callbacks need the same crosshairs, and std::function can hold only lambdas that can be
    // copied, which a vector of unique_ptr prevents. The shared pointer solves both and keeps the
    // crosshairs alive as long as the callbacks.
    auto crosshairs = std::make_shared<std::vector<std::unique_ptr<CrosshairView>>>();
    for (size_t i = 0; i < weapons.size(); ++i) {
        // Arranges nine crosshairs in three rows of three. Number 5 is in column 2 of row 1, which
        // becomes 1 and 0, so it is placed at 100, 8.
        const Vector2 position{static_cast<float>(i % 3) - 1, 1 - static_cast<float>(i / 3)};
        Rectangle& spot = AddRectangle(cell, "Spot", Placement::Middle({}, {position.x * 100, position.y * 70 + 8}));
        crosshairs->push_back(std::make_unique<CrosshairView>(spot));
        crosshairs->back()->SetData(*CrosshairView::Find(&weapons[i]));
    }
    Play(
        cell, 1.5f,
        [=](int count) {
            for (const auto& crosshair : *crosshairs) {
                // Steps through the states with the values 0 to 2; the cast relies on these being
                // valid.
                crosshair->SetState(static_cast<ECrosshairState>(count % 3));
            }
        },
        [=](float seconds, float) {
            for (const auto& crosshair : *crosshairs) {
                // The radius grows from 8 to 34 and shrinks back every 3 seconds.
                crosshair->SetRadius(8 + 26 * Swing(seconds, 3));
            }
        });
}

void AddHits(Rectangle& cell) {
    static const inventory::WeaponInstance rifle = [] {
        inventory::WeaponInstance weapon;
        weapon.Type = inventory::EWeaponType::Rifle;
        return weapon;
    }();
    constexpr float Higher = 30; // leaves room for the victim's name
    Rectangle& area = AddRectangle(cell, "Hits", Placement::Inside(0, 0, 0, 2 * Higher));
    auto& view = AddPanelView<CrosshairPanelView>(area);
    view.crosshair.SetData(*CrosshairView::Find(&rifle));
    view.crosshair.SetRadius(24);
    view.crosshair.SetState(ECrosshairState::HasTarget);
    view.hit.Spread(8);
    // Five beats of 0.4 seconds make a round of 2 seconds: two ordinary hits, a deadly one with
    // the victim's name, and two beats of rest. The value for automatic fire has the same length
    // of round: it falls from 1 through 0 at half a second to -1 at one second, and stays there
    // until the round ends.
    Play(
        cell, 0.4f,
        [&view](int count) {
            if (count % 5 < 3) {
                view.hitAnimator.Run(count % 5 == 2);
            }
            if (count % 5 == 2) {
                view.PlayDead("Rex");
            }
        },
        [&view](float seconds, float) { view.SetAutoFire(std::max(1 - std::fmod(seconds, 2.0f) * 2, -1.0f)); });
}

void AddNumbers(Rectangle& cell) {
    // Holds plain pointers, as the scene owns the popups. Only the list is shared between the two
    // callbacks.
    auto popups = std::make_shared<std::vector<DamagePopupView*>>();
    for (int i = 0; i < 6; ++i) {
        // There are only three positions, so popups 3 to 5 lie on top of 0 to 2, but with a
        // greater distance.
        popups->push_back(&AddMarker<DamagePopupView>(cell, {static_cast<float>(i % 3) * 80 - 150, -50}, 4.0f * i));
    }
    Play(
        cell, 0.2f,
        [=](int count) {
            // Six popups take turns, so each has 1.2 seconds before it is used again. As 6 is a
            // multiple of 3, a popup keeps its colour, and so does each of the three positions.
            // The damage is between 12 and 71; call 10 gives 12 + 70 % 60 = 22.
            static constexpr Color Colors[] = {HudStyle::Red, HudStyle::Cyan, HudStyle::Yellow};
            (*popups)[static_cast<size_t>(count) % popups->size()]->SetDamage(12 + count * 7 % 60, Colors[count % 3]);
        },
        [=](float, float passed) {
            for (DamagePopupView* popup : *popups) {
                popup->Update(passed);
                // Position and distance are read back from the popup itself, so it is placed anew
                // without being moved elsewhere.
                popup->PlaceAt(popup->area.placement.position, popup->Distance());
            }
        });
}

void AddPlates(Rectangle& cell) {
    auto& teammate = AddMarker<CharacterIndicatorView>(cell, {-80, 50}, 8);
    teammate.Init(Plain("Ada"));
    teammate.SetTeam({OwnColor}, true);
    teammate.SetStatus(Plain("Shield"));
    auto& enemy = AddMarker<CharacterIndicatorView>(cell, {70, 50}, 8);
    auto& far = AddMarker<CharacterIndicatorView>(cell, {70, -30}, 30);
    auto& leader = AddMarker<CharacterIndicatorView>(cell, {-80, -50}, 8);
    for (auto* plate : {&enemy, &far, &leader}) {
        plate->Init({});
        plate->SetTeam({EnemyColor}, false);
    }
    leader.SetLeader(true);
    // The captured names are references to views in the scene, so capturing them by reference is
    // valid after this function returns. A plain local value would have to be captured by copy.
    Play(cell, 0.6f, [&](int count) {
        // Health falls from 1 to 0.2 in steps of 0.2 and then starts again. Armour is used up
        // twice as fast: 1, 0.6, 0.2 and then 0, since the value below zero is cut off.
        const float health = 1 - static_cast<float>(count % 5) / 5;
        enemy.SetArmor(std::max(2 * health - 1, 0.0f));
        enemy.SetHealth(health);
        far.SetHealth(health);
        for (auto* plate : {&teammate, &enemy, &far, &leader}) {
            plate->PlaceAt(plate->area.placement.position, plate->Distance());
        }
    });
}

void AddTargets(Rectangle& cell) {
    auto& fallen = AddMarker<CharacterDeathIndicatorView>(cell, {-90, 10}, 12);
    auto& frame = AddMarker<TargetCaptureIndicatorView>(cell, {60, 40}, 10);
    auto& none = AddMarker<TargetCaptureIndicatorView>(cell, {60, -60}, 10);
    none.SetCaptureState(weapons::ECaptureStatus::Problems);
    Play(
        cell, 3, [&](int) { fallen.Begin({OwnColor}, 3); },
        [&](float seconds, float passed) {
            // Runs from 0 to almost 2 every 3 seconds. The first half is shown as capturing, the
            // rest as captured: at 4 seconds the value is about 0.67, at 5 seconds about 1.33.
            const float progress = std::fmod(seconds, 3.0f) / 1.5f;
            fallen.Update(passed);
            frame.SetCaptureProgress(progress);
            frame.SetCaptureState(progress < 1 ? weapons::ECaptureStatus::Capturing
                                               : weapons::ECaptureStatus::Captured);
        });
}

void AddGoals(Rectangle& cell) {
    using game::EPlayerTeam;
    auto& taken = AddMarker<CaptureIndicatorView>(cell, {-105, 80}, 10);
    auto& point = AddMarker<CaptureIndicatorView>(cell, {-35, 80}, 10);
    auto& flag = AddMarker<CaptureIndicatorView>(cell, {35, 80}, 10);
    auto& bomb = AddMarker<CaptureIndicatorView>(cell, {105, 80}, 10);
    // Without a callback for the beat, the period of 1 has no effect. All four goals are described
    // again on every frame.
    Play(cell, 1, {}, [&](float seconds, float passed) {
        const float progress = std::fmod(seconds, 4.0f) / 4;
        taken.Show({.letter = 'A', .owner = EPlayerTeam::Bravo}, OwnColor, OwnColor);
        // Bravo goes with the player's colour in this sample and Alpha with the enemy's, so the
        // team and the colours passed must be changed together.
        point.Show({.letter = 'B', .taker = EPlayerTeam::Alpha, .progress = progress}, {0.5f, 0.5f, 0.5f}, EnemyColor);
        flag.Show({.kind = Goal::Kind::Flag, .taker = EPlayerTeam::Bravo, .progress = progress}, Style::Accent,
                  OwnColor);
        bomb.Show({.kind = Goal::Kind::Bomb}, Style::Bad, Style::Bad);
        for (auto* mark : {&taken, &point, &flag, &bomb}) {
            // Update comes after the new state is passed and before the mark is placed, so both
            // steps work with this frame's values.
            mark->Update(passed);
            mark->PlaceAt(mark->area.placement.position, mark->Distance());
        }
    });
}

void AddDirections(Rectangle& cell) {
    auto& view = AddPanelView<DamageIndicatorPanelView>(cell);
    Play(cell, 0.8f, [&](int count) { view.ShowHit(count, 2.5f, 2.5f); });
}

void AddFlashes(Rectangle& cell) {
    auto& view = AddPanelView<ScreenHighlightPanelView>(cell);
    Play(cell, 0.1f, [&](int count) {
        const ScreenHighlightSettings settings;
        // A round has 40 beats of 0.1 seconds. In the first 20, a highlight for shots is renewed
        // on every beat. In the rest, a highlight for damage comes on beats 20 and 30 only.
        if (count % 40 < 20) {
            view.Highlight(0.1f, Style::Faded(settings.ShotScreenHighlightColor, settings.ShotStrength));
        } else if (count % 10 == 0) {
            view.Highlight(settings.DamageScreenHighlightTime,
                           Style::Faded(settings.DamageScreenHighlightColor, settings.DamageStrength));
        }
    });
}

void AddHealth(Rectangle& cell) {
    auto& view = AddPanelView<LowHealthIndicatorPanelView>(cell);
    Play(cell, 1.5f, [&](int count) {
        // Goes through low, critical and normal health, 1.5 seconds each, so a whole round takes
        // 4.5 seconds.
        count % 3 == 0   ? view.IndicateLowHealth()
        : count % 3 == 1 ? view.IndicateCriticalHealth()
                         : view.IndicateNormalHealth();
    });
}

void AddLog(Rectangle& cell) {
    auto& view = AddPanelView<CombatLogPanelView>(cell);
    Play(cell, 0.7f, [&](int count) {
        static constexpr const char* Names[] = {"Ada", "Boris", "Chiara", "Dmitri", "Elif", "Farid"};
        static constexpr const char* Icons[] = {"rifle", "shotgun", "skull", "sniper"};
        // Every fourth entry has no killer, and the same remainder of 2 selects the skull as its
        // icon. The victim is two names further on, so nobody is shown as their own killer. Call 6
        // has no killer, and Chiara is the victim.
        view.ShowLog({.Killer = count % 4 == 2 ? "" : Names[count % 6],
                      .KillerColor = count % 6 == 0 ? view.settings.PlayerColor : TextColorOf(OwnColor),
                      .Victim = Names[(count + 2) % 6],
                      .VictimColor = TextColorOf(EnemyColor),
                      .WeaponSprite = Sprite::Symbol(Icons[count % 4])});
    });
}

void AddMap(Rectangle& cell) {
    auto& view = AddPanelView<MiniMapPanelView>(cell);
    core::ConsoleConfigReader reader(core::DataPath("Configs"));
    // Static, so the map data is read once, on the first call, and the frame callback can use it
    // after the function returns. The list must hold at least one map.
    static const auto maps = reader.GetData<MiniMapDatabaseAssets>();
    static const MiniMapData& data = maps.Maps.front();
    // The result of the search is dereferenced directly, so the name of the map's sprite must be
    // in the list of sprites.
    view.SetMap(*std::ranges::find(maps.Sprites, data.MiniMapSprite, &MiniMapSprite::Name), data);
    Play(cell, 1, {}, [&](float seconds, float) {
        // Leads the player round an ellipse that reaches 15 units to the side and 25 along, in
        // about 25 seconds per round.
        const core::Vector3 self(15 * std::sin(seconds / 4), 0, 25 * std::cos(seconds / 4));
        const Vector2 offset = data.WorldToMiniMap(self);
        // The marks are given anew on every frame, between Begin and End.
        view.Begin(offset);
        // The position is the difference between the player's point on the map and the goal's, so
        // it is zero when the player stands on the goal.
        view.Add({.position = offset - data.WorldToMiniMap({-6, 0, -19}),
                  .sprite = Sprite::Round(4),
                  .color = OwnColor,
                  .side = 20,
                  .letter = 'A'});
        view.Add({.position = offset - data.WorldToMiniMap({3, 0, 12}), .sprite = Sprite::Symbol("medkit")});
        view.Add({.sprite = Sprite::Symbol("up"), .color = HudStyle::White, .side = 18, .angle = 30 * seconds});
        view.End();
    });
}

void AddScope(Rectangle& cell) {
    const SniperScopeDatabaseAsset scopes;
    auto& view = AddPanelView<SniperScopePanelView>(cell);
    // The scopes are added first, because Show then selects one of them by its attachment id.
    view.Add(scopes);
    view.Show(scopes.Data.front().AttachmentId);
}

// Shows the weapon area in a critical state: 24 health, and no rounds in the magazine or in
// storage, which goes with the message about ammunition. Apart from the pickups, which are
// repeated every 2 seconds, the values stay as they are set here.
void AddWeapons(Rectangle& screen, InputDevice device) {
    auto& own = AddPanelView<BottomPanelView>(screen);
    own.tutorialGlow.Object().SetActive(false);
    own.health.Set(24, 0.24f);
    own.armour.Set(50, 1);
    own.PlaceFor(device);
    own.magazine.Show(0);
    own.storage.Show(0);
    own.outOfAmmo.Set("HUD.BottomPanel.OutOfAmmo");
    Play(screen, 2, [&own](int) {
        own.pickedAmmo.Add(Sprite::Symbol("ammo"), 30, false);
        own.pickedKey.Add(Sprite::Symbol("key"), 1, false);
    });
    auto& ability = AddPanelView<AbilityButtonPanelView>(screen);
    // Only the keys have a letter to show; for another device the label stays empty.
    ability.ability.SetDevice(device, device == InputDevice::Keys ? "Q" : "");
    ability.ability.icon.sprite = Sprite::Symbol("eye");
    ability.SetUsesCount(2);
    auto& consumable = AddPanelView<ConsumablesButtonPanelView>(screen);
    consumable.consumable.SetDevice(device, device == InputDevice::Keys ? "G" : "");
    consumable.consumable.icon.sprite = Sprite::Symbol("grenade");
    consumable.cancelIcon.Object().SetActive(false);
    consumable.SetCooldown(0.4f, 7);
}

void AddGoalsRow(Rectangle& screen) {
    auto& score = AddPanelView<DominationGameInfoPanelView>(screen);
    score.SetTeamScore({198, OwnColor}, {187, EnemyColor}, 200);
    score.Sign(0).Show({.letter = 'A', .progress = 1}, OwnColor, OwnColor);
    // Point B is shown while it is contested, at 40 percent. The same value is repeated in the
    // percentage and the fill amount below, so all three must be changed together.
    score.Sign(1).Show({.letter = 'B', .progress = 0.4f, .isContested = true}, EnemyColor, OwnColor);
    score.Sign(2).Show({.letter = 'C'}, EnemyColor, EnemyColor);
    score.progress.tint = Style::Faded(Style::Lighter(EnemyColor, -0.5f), 0.75f);
    score.progressHeader.Set({"Windows/Battle.Point", {{"letter", 'B'}}});
    score.progressPercent.ShowPercent(40);
    score.progressFill.fill.amount = 0.4f;
    score.rivalsName.Set(Plain("Konstantin12")); // shown in solo deathmatch
    // Counts down from the start value through five numbers, one per second, and then begins
    // again.
    Play(screen, 1, [&score](int count) { score.SetTime(LargeCountdown::StartsAt - count % 5); });
}

void AddTexts(Rectangle& screen, InputDevice device) {
    auto& announcements = AddPanelView<AnnouncementPanelView>(screen);
    announcements.animationSettings.ShowAnimationDuration = 0; // shows all three texts at once
    announcements.UpdateText(0, {"Windows/Announcement.Time.Bombs", "time", ColorOf(battle::EDisplayColor::Red)});
    announcements.UpdateText(1,
                             {"Windows/Announcement.Kills.Quadruple", "skull", ColorOf(battle::EDisplayColor::Yellow)});
    // A text can be a parameter of another: the quest's text is given its goal of 9 and is then
    // inserted into the announcement.
    announcements.UpdateText(
        2, {{"Windows/Announcement.Quest", {{"quest", LocalisedText("Quests/Daily.MatchAssists", {{"goal", 9}})}}},
            "star",
            HudStyle::White});
    auto& loot = AddPanelView<LootPopUpPanelView>(screen);
    loot.take.Area().placement = HudStyle::LootPopUp(device);
    loot.lootBackground.tint = Style::Faded(Style::Armour, 0.45f);
    loot.lootName.Set("Weapons/Weapon.MeleeSledgehammer");
    loot.hint.Set({"Windows/Battle.Loot.Stronger", {{"key", Plain("E   ")}}});
    loot.weaponPower.Show(1234, 1);
    loot.weaponDamage.Show(155, 160);
}

void AddMarks(Rectangle& screen) {
    for (const auto& [position, name] : {std::pair{Vector2{-210, 60}, "Ada"}, {{-60, 96}, "Konstantin12"}}) {
        auto& teammate = AddMarker<CharacterIndicatorView>(screen, position, 8);
        teammate.Init(Plain(name));
        teammate.SetTeam({OwnColor}, true);
        teammate.PlaceAt(position, 8);
    }
    auto& enemy = AddMarker<CharacterIndicatorView>(screen, {40, 34}, 8);
    enemy.Init({});
    enemy.SetTeam({EnemyColor}, false);
    auto& point = AddMarker<CaptureIndicatorView>(screen, {250, 40}, 10);
    // Shows the same letter, progress and colours as the sign for B in the row of goals, so that
    // the marker and the row agree.
    point.Show({.letter = 'B', .progress = 0.4f}, EnemyColor, OwnColor);
    auto& popup = AddMarker<DamagePopupView>(screen, {90, 40}, 8);
    Play(screen, 1, [&popup](int) { popup.SetDamage(48, HudStyle::Yellow); });
}

// Puts all parts on one canvas, where each creates its own rectangles. The device adds the touch
// controls and is also passed on to the parts whose labels or placement depend on it.
void BuildScreenFor(Host& host, InputDevice device) {
    AddYard(host.Tree());
    AddCamera(host.Tree(), {0, 1.7f, -6}, {4, 0, 0});
    Rectangle& screen = AddCanvas(host.Tree(), host.Interface());
    AddMarks(screen);
    AddDirections(screen);
    AddHealth(screen);
    AddHits(screen);
    if (device == InputDevice::Touch) {
        AddPanelView<TouchInputPanelView>(screen);
        AddPanelView<WeaponButtonsPanelView>(screen).SetQuickAttackButtonEnabled(true);
        AddPanelView<JumpButtonPanelView>(screen);
        AddPanelView<SettingsButtonPanelView>(screen);
        AddPanelView<TopButtonsPanelView>(screen);
    }
    AddWeapons(screen, device);
    AddGoalsRow(screen);
    AddLog(screen);
    AddMap(screen);
    AddTexts(screen, device);
}

} // namespace

void BuildScreen(Host& host) {
    BuildScreenFor(host, InputDevice::Keys);
}

void BuildTouchScreen(Host& host) {
    BuildScreenFor(host, InputDevice::Touch);
}

void BuildFight(Host& host) {
    AddYard(host.Tree());
    AddCamera(host.Tree(), {0, 1.7f, -6}, {4, 0, 0});
    // Keeps only a reference to the canvas and the count. The cells belong to the scene and remain
    // when this object is gone.
    Cells cells{AddCanvas(host.Tree(), host.Interface())};
    constexpr float WholeScreen = 0.32f;
    // The order of the calls sets the places, from left to right and from top to bottom. Twelve
    // cells fill three rows of four; one more would start a fourth row, below the centred three.
    AddCrosshairs(cells.Add("Crosshairs"));
    AddHits(cells.Add("Hits and kills"));
    AddNumbers(cells.Add("Damage"));
    AddPlates(cells.Add("Players"));
    AddTargets(cells.Add("Deaths and locked targets"));
    AddGoals(cells.Add("Goals"));
    AddLog(cells.Add("Kill feed"));
    AddMap(cells.Add("Minimap"));
    AddDirections(cells.Add("Hit direction", 0.55f));
    // The last three parts are meant for a complete screen, so they are laid out on 975 by 725 and
    // shrunk to the size of a cell.
    AddFlashes(cells.Add("Flashes", WholeScreen));
    AddHealth(cells.Add("Low health", WholeScreen));
    AddScope(cells.Add("Scope", WholeScreen));
}

} // namespace gallery
