#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/runtime/Routine.h"
#include "platform/scene/Templates.h"

#include <boost/describe.hpp>

#include <any>
#include <functional>

// Assets that are loaded before they are needed, and stay for the life of the program.

namespace shell {

/// What can be loaded, by key. An asset is of any type, and made by a function.
class AssetCatalog {
public:
    /// A key that is taken is given to the newer asset.
    template <class T>
    void Register(std::string key, std::function<T()> load) {
        _assets.Set(std::move(key), [load = std::move(load)] { return std::any(load()); });
    }
    /// An unknown key is an error.
    std::any Load(const std::string& key) const;

private:
    core::Dictionary<std::string, std::function<std::any()>> _assets;
};

class IResourcesProvider {
public:
    virtual ~IResourcesProvider() = default;
    /// Loads an asset and keeps it under a name. Is done at once when the name is there already, and otherwise takes a
    /// frame of its own. A failure is logged, and the next call tries again.
    virtual core::Routine PreloadAsset(std::string name, std::string key) = 0;
    /// Null when nothing was loaded under the name, or something of another type.
    template <class T>
    const T* GetAsset(const std::string& name) const {
        return std::any_cast<T>(FindAsset(name));
    }

private:
    virtual const std::any* FindAsset(const std::string& name) const = 0;
};

enum class ECharacterType { Human, Robot };
BOOST_DESCRIBE_ENUM(ECharacterType, Human, Robot)

/// The asset of a skin.
struct PlayerSkinTemplatesConfig {
    platform::Template SkinTemplate; // the body
    ECharacterType CharacterType = ECharacterType::Human;
};

/// The record "PlayerTemplates": which assets a skin is made of. Several skins may share them.
struct PlayerTemplatesAssetCatalogBindingConfig {
    static constexpr const char* ConfigName = "PlayerTemplates";

    struct Binding {
        std::string Name;          // the skin's
        std::string SkinReference; // the key of a PlayerSkinTemplatesConfig
        std::string ArmsReference; // the key of a platform::Template
        BOOST_DESCRIBE_CLASS(Binding, (), (Name, SkinReference, ArmsReference), (), ())
    };

    /// A skin that has none is an error.
    const std::string& GetSkinKey(const std::string& skinName) const { return Find(skinName).SkinReference; }
    const std::string& GetArmsKey(const std::string& skinName) const { return Find(skinName).ArmsReference; }

    std::vector<Binding> List;

private:
    const Binding& Find(const std::string& skinName) const;
};
BOOST_DESCRIBE_STRUCT(PlayerTemplatesAssetCatalogBindingConfig, (), (List))

} // namespace shell
