#include "content/AllowedValues.h"

#include "battle/cameras/CameraSettings.h"
#include "battle/cameras/PostProcessing.h"
#include "battle/cameras/ShakeItems.h"
#include "battle/effects/BulletEffectTables.h"
#include "battle/effects/EffectLimits.h"
#include "battle/map/ViewFilters.h"
#include "content/Files.h"
#include "core/Errors.h"
#include "core/text/SimilarNames.h"
#include "core/text/StringExtensions.h"
#include "menu/arsenal/PartCamera.h"
#include "menu/tour/Table.h"
#include "meta/quests/QuestRewardHint.h"
#include "shell/saves/PlayerData.h"
#include "shell/scenery/Scenery.h"
#include "shell/scenes/LoadScreenHints.h"

#include <algorithm>
#include <set>

namespace content {

namespace {

using Types = std::map<std::string, const core::TypeInfo*>;

template <class... T>
void AddHandWritten(Types& types) {
    (types.emplace(T::ConfigName, &core::TypeInfoOf<T>()), ...);
}

Types RecordTypes() {
    Types types{{shell::PlayerData::ConfigKindFolder, &core::TypeInfoOf<shell::PlayerData>()},
                {shell::Scenery::ConfigKindFolder, &core::TypeInfoOf<shell::Scenery>()}};
    AddHandWritten<battle::AimCameraConfig, battle::ArmorEffectsDatabaseAssets, battle::BulletEffectsDatabaseAssets,
                   battle::CameraBlendConfig, battle::CameraLenses, battle::EffectLimitSettings,
                   battle::PostProcessingSettings, battle::ShakeCameraItemsDatabaseAssets, battle::ViewFilterDatabase,
                   menu::HangarTooltipConfig, menu::WeaponCameraBoxConfig, meta::QuestRewardHintConfig,
                   shell::LoadScreenHintsBindingConfig>(types);
    for (const auto& [data, type] : MakeRecords()) {
        const bool hasOwnFolder = data.ConfigKindFolder != core::IConfigReader::DefaultCategory;
        types.emplace(hasOwnFolder ? data.ConfigKindFolder : data.ConfigName, &type);
    }
    return types;
}

const core::TypeInfo& TypeOf(const std::string& record) {
    const Types types = RecordTypes();
    const std::filesystem::path path(record);
    for (const std::string name : {path.stem(), path.parent_path().filename()}) {
        if (const auto found = types.find(name); found != types.end()) {
            return *found->second;
        }
    }
    std::vector<std::string_view> names;
    for (const auto& type : types) {
        names.push_back(type.first);
    }
    throw core::KeyNotFoundError("There is no record '" + record + "'" + core::SuggestSimilarName(record, names));
}

/// Returns the type itself, or for containers the types that they hold.
std::vector<const core::TypeInfo*> ElementTypes(const core::TypeInfo& type) {
    std::vector<const core::TypeInfo*> types;
    for (const core::TypeLink held : type.ItemTypes) {
        const auto more = ElementTypes(held());
        types.insert(types.end(), more.begin(), more.end());
    }
    return type.ItemTypes.empty() ? std::vector{&type} : types;
}

} // namespace

std::string AllowedValuesOf(const std::string& record) {
    const core::TypeInfo& root = TypeOf(record);
    core::TypeMapBuilder builder;
    std::vector<const core::TypeInfo*> types{&root};
    std::ranges::copy(builder.GetTypes(root), std::back_inserter(types));

    std::map<const core::TypeInfo*, std::string> places; // for each type, the name of the first field that has it
    const auto forEachField = [&](auto act) {
        for (const core::TypeInfo* type : types) {
            for (const core::TypeInfo::Field& field : type->Fields) {
                for (const core::TypeInfo* value : ElementTypes(field.Type())) {
                    act(*type, field.Name, *value);
                }
            }
        }
    };
    forEachField([&](auto&, const char* name, auto& value) { places.emplace(&value, core::Format("{0}.", name)); });
    std::set<std::string> lines;
    forEachField([&](auto& type, const char* name, auto& value) {
        if (!value.Members.empty()) {
            lines.insert(core::Format("{0}{1}: {2}\n", places[&type], name, core::Join(value.Members, ", ")));
        }
    });
    return lines.empty() ? "The record has no fields with a fixed list of values\n" : core::Join(lines);
}

} // namespace content
