#pragma once

#include "battle/players/BodyView.h"
#include "platform/host/Host.h"
#include "players/bodies/Body.h"
#include "players/registry/Players.h"

#include <array>

namespace battle {

class PlayerAttachPointsView final : public platform::Component, public IPlayerAttachPointsView {
public:
    using Points = std::array<platform::SceneObject*, static_cast<size_t>(EAttachPointKeys::Battery) + 1>;

    explicit PlayerAttachPointsView(const Points& points) : _points(points) {}

    platform::SceneObject* GetTransform(EAttachPointKeys key) const override {
        return _points.at(static_cast<size_t>(key));
    }
    void Attach(platform::SceneObject& target, EAttachPointKeys key, bool isPutToZero) override;

private:
    Points _points; // all below this object
};

/// Names the templates of bodies and own arms, for the pool. They are known from the first question on.
class BodyTemplates {
public:
    /// The part of a body that moves; the body itself only is where its player is.
    static constexpr const char* Figure = "Figure";
    /// In the left hand of bodies and own arms.
    static constexpr const char* Battery = "Battery";

    BodyTemplates(platform::Host& host, const players::BodySettings& settings)
        : _templates(host.Templates()), _settings(settings) {}

    std::string BodyOf(const players::SkinId& skin) const;
    std::string ArmsOf(const players::SkinId& skin) const;

private:
    platform::Templates& _templates;
    const players::BodySettings& _settings;
};

} // namespace battle
