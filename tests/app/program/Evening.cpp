#include "app/Reached.h"
#include "app/game/Game.h"
#include "core/logging/EngineLogger.h"
#include "match/states/GameplayStates.h"
#include "platform/ui/Control.h"

#include <iostream>
#include <random>

// Plays the game with stored data and plenty of money, pressing random controls and ending each match early.
// Prints the player's progress whenever it changes, before it is saved, and prints all errors. With a second argument,
// also prints "Over" after each frame in which a match ends:
//     test-evening SEED [ends]

namespace {

using namespace app;

class Evening {
public:
    Evening(uint32_t seed, bool printsEnds) : _random(seed), _printsEnds(printsEnds), _game(Settings()) {
        while (!_game.Containers()) {
            Frame();
        }
        auto& inventory = _game.Containers()->GlobalContainer().Get<meta::IInventory>();
        for (const auto currency : {meta::ECurrencyType::Cores, meta::ECurrencyType::GoldLootBox}) {
            if (inventory.GetAmount(currency) < 1000) {
                inventory.Add(currency, 100'000);
            }
        }
    }

    bool IsOver() { return _game.Host().IsQuitting(); }

    void Frame() {
        _game.Host().Advance(1.0 / 20);
        _game.Host().Input().BeginFrame();
        if (!_game.Containers()) {
            return;
        }
        PrintReached();
        const auto* match = Match();
        const bool isOver = match && match->CurrentState() == match::EGameplayState::GameOver;
        if (!std::exchange(_isOver, isOver) && isOver && _printsEnds) {
            std::cout << "Over" << std::endl;
        }
    }

    /// Presses a random control. One time in six, only chooses among the back buttons; without this, it would hardly
    /// ever leave a window full of items.
    void PressSomething() {
        const bool isBackButton = _random() % 6 == 0;
        std::vector<platform::Control*> controls;
        for (platform::PointerTarget* target : _game.Host().Interface().Reachable()) {
            auto* control = dynamic_cast<platform::Control*>(target);
            if (control && control->CanBeUsed() && (control->isBackButton || !isBackButton)) {
                controls.push_back(control);
            }
        }
        if (!controls.empty()) {
            controls[_random() % controls.size()]->OnKeyPress();
            PrintReached(); // the next frame begins by saving it
        }
    }

    /// Ends the match if it has begun, presses a random control, and plays on for a few frames.
    void GoOn() {
        if (auto* match = Match(); match && match->CurrentState() == match::EGameplayState::GameProcess) {
            match->Switch(match::EGameplayState::GameOver);
        }
        PressSomething();
        for (int frame = _random() % 6; frame >= 0; --frame) {
            Frame();
        }
    }

private:
    /// Prints the player's progress before it is stored, e.g. when a match pays its rewards at the end.
    struct Witness final : core::Implements<core::IUpdatable> {
        explicit Witness(Evening& evening) : evening(evening) {}
        void Update(float) override { evening.PrintReached(); }

        Evening& evening;
    };

    GameSettings Settings() {
        return {.language = "English", .keepsSettings = true, .matchTools = {[this](core::Container& match) {
                                                                  match.BindInstance(std::make_unique<Witness>(*this));
                                                              }}};
    }
    void PrintReached() {
        std::string now = Reached(_game.Containers()->GlobalContainer().Get<storage::IDataService>());
        if (now != _reached) {
            _reached = std::move(now);
            std::cout << _reached << std::endl;
        }
    }
    match::IGameplayFsm* Match() {
        core::Container* scene = _game.Containers() ? _game.Containers()->SceneContainer() : nullptr;
        return scene ? scene->Find<match::IGameplayFsm>() : nullptr;
    }

    std::mt19937 _random;
    bool _printsEnds;
    std::string _reached;
    bool _isOver = false;
    Game _game;
};

} // namespace

int main(int count, char** texts) {
    core::Logger::SetLevel(core::LogLevel::Error);
    core::Logger::SetLogger(std::make_shared<core::EngineLogger>(
        [](core::EEngineLogEntry, std::string_view line) { std::cout << "Error: " << line << std::endl; }));
    for (auto seed = static_cast<uint32_t>(std::atoi(texts[1]));; ++seed) {
        Evening evening(seed, count > 2);
        while (!evening.IsOver()) {
            evening.GoOn();
        }
    }
}
