/*
 * Declares the limits between health levels and the class that watches the local player's health.
 * Joining supplies the character, and from then on each update compares its level with the last
 * one reported.
 */
#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/mediation/Updatables.h"
#include "players/character/Character.h"

namespace battle {

struct LocalPlayerHealthLevelSettings {
    static constexpr const char* ConfigName = "LocalPlayerHealthLevelSettings";
    static constexpr double MinValue = 0;

    float LowHealthPercent = 30;
    float CriticalHealthPercent = 15;

    // An empty text means that the limits are in order.
    std::string Fault() const {
        return CriticalHealthPercent <= LowHealthPercent ? ""
                                                         : "CriticalHealthPercent: expected less than LowHealthPercent";
    }
};
// A new limit has to be listed here too, or reflection won't find it.
BOOST_DESCRIBE_STRUCT(LocalPlayerHealthLevelSettings, (), (LowHealthPercent, CriticalHealthPercent))

/// Raises an event whenever the local player's health changes to another level, e.g. from normal to low.
class LocalPlayerHealthLevelNotificator final : public core::Implements<core::IUpdatable, ILocalPlayerAddedListener> {
public:
    LocalPlayerHealthLevelNotificator(const players::ICharacterDatabase& characters,
                                      const LocalPlayerHealthLevelSettings& settings, IClientPlayerBus& bus)
        : _characters(characters), _settings(settings), _bus(bus) {}

    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override {
        // Shares ownership, so the character stays valid for Update even if the database lets go
        // of it.
        _character = _characters.GetShared(signal.Player.EntityId);
    }
    void Update(float deltaTime) override;

private:
    EHealthLevel CurrentLevel() const;

    const players::ICharacterDatabase& _characters;
    const LocalPlayerHealthLevelSettings& _settings;
    IClientPlayerBus& _bus;
    std::shared_ptr<const players::Character> _character; // null until the local player has joined
    // Starting at Normal means that a player who joins with full health causes no signal.
    EHealthLevel _lastLevel = EHealthLevel::Normal;
};

} // namespace battle
