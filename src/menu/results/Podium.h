#pragma once

#include "inventory/ItemTables.h"
#include "meta/results/BattleFinish.h"
#include "platform/scene/SceneObject.h"
#include "shell/resources/PlayerColors.h"
#include "shell/resources/WeaponAppearance.h"

namespace menu {

/// A podium with the three best players of a match and their weapons. Places without a player stay empty.
class Podium final {
public:
    static constexpr float Spacing = 1.85f; // metres between places; the second place is on the viewer's left

    Podium(const shell::IPlayerColors& colors, const shell::IWeaponAttachmentsViewApplicator& attachmentViews,
           const players::IProfileDatabase& profiles, const weapons::IWeaponDatabase& weapons,
           const players::ILocalPlayerProvider& localPlayer)
        : _colors(colors),
          _attachmentViews(attachmentViews),
          _profiles(profiles),
          _weapons(weapons),
          _localPlayer(localPlayer) {}

    void Build(platform::SceneObject& podium, const std::vector<meta::BattleFinishPlayerData>& best) const;
    /// Builds only the local player, in a pose that suits the result.
    void BuildLocalPlayer(platform::SceneObject& object, match::ERoundResult result) const;

private:
    void AddPlayer(platform::SceneObject& step, const players::Profile& profile,
                   const inventory::WeaponInstance* weapon, const char* pose) const;

    const shell::IPlayerColors& _colors;
    const shell::IWeaponAttachmentsViewApplicator& _attachmentViews;
    const players::IProfileDatabase& _profiles;
    const weapons::IWeaponDatabase& _weapons;
    const players::ILocalPlayerProvider& _localPlayer;
};

} // namespace menu
