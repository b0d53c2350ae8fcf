#include "gallery/ScreenShoot.h"

#include "core/logging/Logger.h"
#include "platform/animation/Soldier.h"
#include "platform/animation/Weapons.h"
#include "platform/host/Desktop.h"
#include "platform/scene/SceneTree.h"
#include "platform/ui/pieces/Exhibit.h"

namespace gallery {

using namespace platform;

void ScreenShoot(const std::filesystem::path& folder, std::pair<int, int> size) {
    constexpr float FromTheSide = 110; // degrees
    std::filesystem::create_directories(folder);
    Host host;
    Desktop desktop(host, {.width = 64, .height = 64, .isOffscreen = true});
    const Exhibit exhibit(host.Tree().Add("Things").HomeScene());
    exhibit.SetActive(true);
    exhibit.SetYaw(FromTheSide);
    for (const WeaponShape& shape : WeaponShapes()) {
        const auto photo = std::make_shared<Texture>(Texture{size.first, size.second, Texture::Kind::Camera});
        exhibit.SetTarget(photo);
        SceneObject& thing = exhibit.Turntable().AddChild(shape.name);
        BuildWeapon(thing, shape.name, Detail::Close);
        if (const auto extent = exhibit.Measure(thing)) {
            thing.SetLocalPosition(-extent->middle);
            exhibit.SeeAll(*extent);
            desktop.Frame(1.0 / 60);
            desktop.TakePhoto(*photo).SavePng(folder / (std::string(shape.name) + ".png"));
        }
        thing.Destroy();
    }
    core::Logger::Log("{0} things are in {1}", WeaponShapes().size(), folder.string());
}

} // namespace gallery
