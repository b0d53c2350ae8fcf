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

    Podium(const shell::IPlayerColors& colors, const shell::IWeaponAttachmentsViewApplicator& looks,
           const players::IProfileDatabase& profiles, const weapons::IWeaponDatabase& weapons,
           const players::ILocalPlayerProvider& localPlayer)
        : _colors(colors), _looks(looks), _profiles(profiles), _weapons(weapons), _localPlayer(localPlayer) {}

    void Build(platform::SceneObject& podium, const std::vector<meta::BattleFinishPlayerData>& best) const;
    /// The player at the device alone, as glad as the result allows.
    void BuildOwn(platform::SceneObject& object, match::ERoundResult result) const;

private:
    void AddPlayer(platform::SceneObject& step, const players::Profile& profile,
                   const inventory::WeaponInstance* weapon, const char* pose) const;

    const shell::IPlayerColors& _colors;
    const shell::IWeaponAttachmentsViewApplicator& _looks;
    const players::IProfileDatabase& _profiles;
    const weapons::IWeaponDatabase& _weapons;
    const players::ILocalPlayerProvider& _localPlayer;
};

} // namespace menu
