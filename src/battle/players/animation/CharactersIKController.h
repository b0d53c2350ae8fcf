#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/players/BodyView.h"
#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "shell/settings/Settings.h"

namespace battle {

/// Applies inverse kinematics only to the few bodies that matter most in the view, because it is expensive. Network
/// matches apply it either to all visible bodies or to none.
class CharactersIKController final : public core::Implements<core::IUpdatable> {
public:
    CharactersIKController(const IBodyViewDatabase& views, const IMainCameraProvider& camera,
                           shell::IGameSettingsProvider& settings, const game::INetworkHelper& network)
        : _views(views), _camera(camera), _settings(settings), _network(network) {
        _bodies.reserve(10);
    }

    void Update(float deltaTime) override;

private:
    struct Body {
        TPSCharacterIK* ik;
        float contribution;
    };

    float ContributionOf(const BodyView& view, const platform::Camera& camera) const;
    size_t MaxActive() const;

    const IBodyViewDatabase& _views;
    const IMainCameraProvider& _camera;
    shell::IGameSettingsProvider& _settings;
    const game::INetworkHelper& _network;
    std::vector<Body> _bodies; // kept to reuse its memory
};

} // namespace battle
