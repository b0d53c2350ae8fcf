#include "app/Reached.h"
#include "app/game/Game.h"
#include "core/logging/EngineLogger.h"
#include "match/states/GameplayStates.h"
#include "platform/ui/Control.h"

#include <iostream>
#include <random>

// Keeps what it plays, like the game, for somebody who has plenty, presses whatever there is, and sees each match's end
// soon. Writes down what the player has reached, whenever that has changed, before it is saved, and all errors:
//     test-evening SEED

namespace {

using namespace app;

class Evening {
public:
    explicit Evening(uint32_t seed) : _random(seed), _game({.language = "English", .keepsSettings = true}) {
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
        if (std::string now = Reached(_game.Containers()->GlobalContainer().Get<storage::IDataService>());
            now != _reached) {
            _reached = std::move(now);
            std::cout << _reached << std::endl;
        }
    }

    /// Often a way back, or it would never leave windows that are full of things.
    void PressSomething() {
        const bool leadsBack = _random() % 6 == 0;
        std::vector<platform::Control*> controls;
        for (platform::PointerTarget* target : _game.Host().Interface().Reachable()) {
            auto* control = dynamic_cast<platform::Control*>(target);
            if (control && control->CanBeUsed() && (control->leadsBack || !leadsBack)) {
                controls.push_back(control);
            }
        }
        if (!controls.empty()) {
            controls[_random() % controls.size()]->OnKeyPress();
        }
    }

    /// In the menu, or in a match that begins.
    void GoOn() {
        core::Container* scene = _game.Containers() ? _game.Containers()->SceneContainer() : nullptr;
        auto* match = scene ? scene->Find<match::IGameplayFsm>() : nullptr;
        if (match && match->CurrentState() == match::EGameplayState::GameProcess) {
            match->Switch(match::EGameplayState::GameOver);
        }
        PressSomething();
        for (int frame = _random() % 6; frame >= 0; --frame) {
            Frame();
        }
    }

private:
    std::mt19937 _random;
    Game _game;
    std::string _reached;
};

} // namespace

int main(int, char** texts) {
    core::Logger::SetLevel(core::LogLevel::Error);
    core::Logger::SetLogger(std::make_shared<core::EngineLogger>(
        [](core::EEngineLogEntry, std::string_view line) { std::cout << "Error: " << line << std::endl; }));
    for (auto seed = static_cast<uint32_t>(std::atoi(texts[1]));; ++seed) {
        Evening evening(seed);
        while (!evening.IsOver()) {
            evening.GoOn();
        }
    }
}
