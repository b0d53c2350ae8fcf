#pragma once

#include "inventory/ItemTables.h"
#include "meta/results/BattleFinish.h"
#include "platform/scene/SceneObject.h"
#include "shell/resources/PlayerColors.h"
#include "shell/resources/WeaponLooks.h"

namespace menu {

/// The best three of a match on their steps, as they fought. A place that nobody has stays empty.
class Podium final {
public:
    static constexpr float Spacing = 1.85f; // metres between the places; the second lies at the viewer's left

    Podium(const shell::IPlayerColors& colors, const shell::IWeaponAttachmentsViewApplicator& looks)
        : _colors(colors), _looks(looks) {}

    void Build(platform::SceneObject& podium, const std::vector<meta::BattleFinishPlayerData>& best) const;

private:
    void AddPlayer(platform::SceneObject& step, const meta::BattleFinishPlayerData& player, const char* pose) const;

    const shell::IPlayerColors& _colors;
    const shell::IWeaponAttachmentsViewApplicator& _looks;
};

} // namespace menu
