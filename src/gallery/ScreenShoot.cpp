/*
 * Renders items one after another, each to a texture of its own, and saves them as PNG files. One
 * preview scene serves them all: an item is put on its turntable, measured, centred, drawn for one
 * frame, read back and removed before the next one.
 */
#include "gallery/ScreenShoot.h"

#include "platform/animation/Soldier.h"
#include "platform/animation/Weapons.h"
#include "platform/host/Desktop.h"
#include "platform/scene/SceneTree.h"
#include "platform/ui/widgets/PreviewScene.h"

namespace gallery {

using namespace platform;

/// Returns the names of all items, each with the rotation in degrees that shows it best.
static std::vector<std::pair<std::string, float>> Things() {
    std::vector<std::pair<std::string, float>> things;
    for (const WeaponShape& weapon : WeaponShapes()) {
        things.emplace_back(weapon.name, 110.0f);
    }
    for (const char* item :
         {"Consumable.SimpleGrenade", "Consumable.Battery", "Armor.Common", "Armor.Rare", "Armor.Epic"}) {
        things.emplace_back(item, 160.0f);
    }
    return things;
}

void ScreenShoot(const std::filesystem::path& folder, std::pair<int, int> size) {
    std::filesystem::create_directories(folder);
    Host host;
    // The window can be tiny because the pictures are read from the texture, which has the
    // requested size.
    Desktop desktop(host, {.width = 64, .height = 64, .isOffscreen = true});
    const PreviewScene exhibit(host.Tree().Add("Things").OwningScene());
    exhibit.SetActive(true);
    for (const auto& [name, yaw] : Things()) {
        const auto photo = std::make_shared<Texture>(Texture{size.first, size.second, Texture::Kind::Camera});
        exhibit.SetTarget(photo);
        exhibit.SetYaw(yaw);
        SceneObject& thing = exhibit.Turntable().AddChild(name);
        BuildWeapon(thing, name, Detail::Close);
        // An item without a measurable extent is skipped, so no file is written for it.
        if (const auto extent = exhibit.Measure(thing)) {
            // Puts the middle of the item at the turntable's origin: a middle at height 0.2 moves
            // the item down by 0.2.
            thing.SetLocalPosition(-extent->middle);
            exhibit.FitObject(*extent);
            desktop.Frame(1.0 / 60);
            desktop.ReadTexture(*photo).SavePng(folder / (name + ".png"));
        }
        // Otherwise the item would still be there in the pictures after it.
        thing.Destroy();
    }
}

} // namespace gallery
