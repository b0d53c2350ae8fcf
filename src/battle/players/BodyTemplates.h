#pragma once

#include "battle/players/BodyView.h"
#include "players/bodies/Body.h"
#include "players/registry/Players.h"
#include "shell/resources/Resources.h"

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
    Points _points; // all are descendants of this object
};

/// Provides the templates of bodies and first-person arms. Each is loaded on first use.
class BodyTemplates {
public:
    /// The animated part of a body. The body object itself only follows the player's position and rotation.
    static constexpr const char* Figure = "Figure";
    /// The battery in the left hand of bodies and first-person arms.
    static constexpr const char* Battery = "Battery";

    BodyTemplates(shell::AssetCatalog& catalog, shell::ResourcesProvider& resources,
                  const players::BodySettings& settings);

    /// Returns the name of a skin's body in the object pool, and loads the body if necessary. ArmsOf does the same for
    /// the first-person arms.
    std::string BodyOf(const players::SkinId& skin) const;
    std::string ArmsOf(const players::SkinId& skin) const;

private:
    shell::ResourcesProvider& _resources;
};

} // namespace battle
