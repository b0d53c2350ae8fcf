/*
 * Runs the game in a chosen language and examines the texts on screen, in the menu and in four
 * match modes. Reader owns the game: its Play advances in small steps and reads the visible texts
 * after each one, collecting problems in a set that the tests expect to be empty. PressAll opens
 * window after window, so that their texts appear while Play is reading. The language is shared
 * beyond one game, so Reader sets it back to English at its end.
 */
#include "app/game/Game.h"
#include "battle/players/LocalPlayer.h"
#include "core/text/Languages.h"
#include "inventory/ItemsConst.h"
#include "match/states/GameplayStates.h"
#include "menu/connection/ConnectionScreens.h"
#include "players/damage/DamageServices.h"
#include "players/registry/Players.h"
#include "shell/settings/Settings.h"

#include <gmock/gmock.h>

#include <regex>
#include <set>

// Checks the whole game in a pseudo-language, whose strings are a third longer and in brackets, and in a real language.

namespace app {

using game::EGameMode;

namespace {

// A running game with a list of faults in its texts. As the list is a set, a text that is wrong in
// many frames is reported once per kind of fault.
class Reader {
public:
    // Comparing with a string_view compares characters, not addresses. Without a mode, the game
    // opens in the menu.
    Reader(const char* language, std::optional<EGameMode> mode)
        : game({.mode = mode, .language = language}), isMadeUp(language == std::string_view(core::Languages::MadeUp)) {}
    ~Reader() { core::Languages::Shared().SetLanguage(core::Languages::English); }

    void Play(double seconds) {
        // Texts are read once per step, so Play(2) reads them about 40 times.
        constexpr double Step = 0.05;
        for (double passed = 0; passed < seconds; passed += Step) {
            game.Host().Advance(Step);
            game.Host().Input().BeginFrame();
            Read();
        }
    }

    /// Presses all controls, window after window, except for default and back buttons, which would start a match or
    /// leave the game.
    void PressAll() {
        // Controls are told apart by the names of their objects. Pressing each name once makes
        // sure that the walk ends, but of several controls with the same name just one is pressed.
        std::set<std::string> pressed;
        // Ends after eight presses of Escape in a row that reveal nothing new. Any press of a
        // control starts the count again.
        for (int escapes = 0; escapes < 8;) {
            // Fetched anew in each round, as the last press may have opened or closed a window.
            const auto open = game.Host().Interface().Reachable();
            const auto next = std::ranges::find_if(open, [&](const platform::PointerTarget* target) {
                return target->CanBeSelected() && !target->IsBackButton() && !target->IsDefaultButton() &&
                       target->Object().Name() != "Touch area" && !pressed.contains(target->Object().Name());
            });
            if (next != open.end()) {
                pressed.insert((*next)->Object().Name());
                (*next)->OnKeyPress();
                escapes = 0;
            } else {
                game.Host().Input().SetKey(platform::Key::Escape, true);
                game.Host().Input().SetKey(platform::Key::Escape, false);
                ++escapes;
            }
            Play(0.3);
        }
        // Shows that the walk got as far as the settings window, since otherwise a menu that
        // didn't react would pass.
        EXPECT_THAT(pressed, testing::IsSupersetOf({"settings", "Windows/Settings.Reset"}));
    }

    void Read() {
        for (const char* canvas : {"Canvas", "LoadScreen"}) {
            if (const platform::SceneObject* object = game.Host().Tree().Find(canvas)) {
                for (platform::Text* text : object->FindAllInChildren<platform::Text>()) {
                    if (text->IsRunning()) {
                        Read(*text);
                    }
                }
            }
        }
    }

    Game game;
    std::set<std::string> faults;
    const bool isMadeUp;

private:
    // Reports a text without a translation, and at most one fault in its layout.
    void Read(platform::Text& text) {
        // Three lower-case letters in a row count as words that need translating: "Play" does,
        // while "12:30" and "OK" don't.
        static const std::regex Word("[a-z]{3}");
        const std::string words = text.Get();
        if (isMadeUp && words.find('[') == std::string::npos && std::regex_search(words, Word) && !IsName(words)) {
            faults.insert("no key: " + words);
        }
        const platform::Rectangle& area = text.Area();
        constexpr float Tolerance = 1;
        const platform::Vector2 size = area.Size();
        if (!text.style.wraps && !text.style.shrinks &&
            text.Measure(std::numeric_limits<float>::infinity()).x > size.x + Tolerance) {
            // Measured at unlimited width, the text is wider than its area by more than the
            // tolerance: in an area of 100, a width of 101 still passes.
            faults.insert("cut off: " + words);
        } else if (text.style.wraps && !area.fitsContentHeight && text.Measure(size.x).y > size.y + Tolerance) {
            // Wrapped text is measured at the width of its area, so it can only overflow in
            // height. Areas that grow with their content are exempt.
            faults.insert("too tall: " + words);
        } else if (area.fitsContentWidth && !words.empty() && !(IsInside(area, GroundOf(area)) && IsOnScreen(area))) {
            // An area that takes the width of its text can't cut it off, but may grow past its
            // background or the screen.
            faults.insert("over the edge: " + words);
        }
    }

    bool IsName(const std::string& words) {
        // The containers, the scene and the profiles may each be absent while the game loads.
        // Names are then compared with whatever is there.
        shell::ContainerController* containers = game.Containers();
        core::Container* scene = containers ? containers->SceneContainer() : nullptr;
        const auto* profiles = scene ? scene->Find<players::IProfileDatabase>() : nullptr;
        bool isName = words == "Fracas";
        if (containers) {
            isName |= words == containers->GlobalContainer().Get<shell::ILocalPlayerProfileStorage>().PlayerNickname();
        }
        if (profiles) {
            for (const players::Profile& profile : profiles->Values()) {
                isName |= words == profile.Nickname;
            }
        }
        return isName;
    }

    /// Returns the background behind the text: a button, a panel or the screen.
    static const platform::Rectangle& GroundOf(const platform::Rectangle& area) {
        const platform::Rectangle* ground = &area;
        // Moves up before the first test, so a graphic on the text's own area isn't taken for the
        // background. If no ancestor has a graphic, the topmost area reached is returned.
        do {
            const platform::SceneObject* parent = ground->Object().Parent();
            const auto* above = parent ? parent->Find<platform::Rectangle>() : nullptr;
            if (!above) {
                break;
            }
            ground = above;
        } while (!ground->graphic);
        return *ground;
    }
    /// Whether the width of an area fits on the screen, or the area can be scrolled.
    bool IsOnScreen(const platform::Rectangle& area) {
        const bool isThere = area.ToScreen(area.LocalBox().min).x >= 0 &&
                             area.ToScreen(area.LocalBox().max).x <= game.Host().Interface().Screen().x;
        return isThere || area.Object().FindInParents<platform::ScrollView>();
    }
    static bool IsInside(const platform::Rectangle& inner, const platform::Rectangle& outer) {
        // Goes through screen coordinates, because the two areas may have different local ones.
        // One unit of overhang is allowed on each side.
        const float left = outer.ToLocal(inner.ToScreen(inner.LocalBox().min)).x;
        const float right = outer.ToLocal(inner.ToScreen(inner.LocalBox().max)).x;
        return left > outer.LocalBox().min.x - 1 && right < outer.LocalBox().max.x + 1;
    }
};

} // namespace

TEST(LocalisedText, IsTranslatedAndFitsInTheMenu) {
    for (const char* language : {core::Languages::MadeUp, "German"}) {
        Reader reader(language, {});
        reader.Play(2);
        reader.PressAll();
        EXPECT_EQ(reader.faults, std::set<std::string>());
    }
}

TEST(LocalisedText, IsTranslatedAndFitsItsSpaceDuringMatches) {
    for (const EGameMode mode :
         {EGameMode::Deathmatch, EGameMode::SoloDeathmatch, EGameMode::Domination, EGameMode::Gunfight}) {
        Reader reader(core::Languages::MadeUp, mode);
        reader.Play(5);
        core::Container& match = reader.game.Match();
        const core::EntityId self = match.Get<battle::ILocalPlayerProvider>().EntityId();
        core::EntityId enemy;
        for (const players::Player& player : match.Get<players::IPlayersDatabase>().Values()) {
            // Each pass overwrites the last, which leaves the final player in the list.
            enemy = player.EntityId; // opponents come last
        }
        // Hurts the player in the name of an opponent and a weapon, so that the texts this brings
        // up are read during the next two seconds.
        match.Get<players::IDamageController>().AddDamage(
            self, {.Dealer = enemy, .DamageItemId = {1, inventory::ItemsConst::HeavyRain}, .Amount = 1000});
        reader.Play(2);
        // Switches directly, as playing until the match ends by itself would take much longer.
        match.Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
        reader.Play(1);
        EXPECT_EQ(reader.faults, std::set<std::string>()) << core::EnumName(mode);
    }
}

} // namespace app
