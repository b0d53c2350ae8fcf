#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "platform/drawing/Air.h"
#include "platform/host/Host.h"

#include <string>
#include <vector>

namespace battle {

/// A light in which matches can be seen.
struct ViewFilterData {
    int32_t PresetIndex = 0;
    std::string PresetName = "Day";
    platform::Air Air;
};

class ViewFilterDataProvider {
public:
    /// An unknown preset is an error.
    const ViewFilterData& GetFilterData(int32_t presetIndex) const;
    const std::vector<ViewFilterData>& GetAllData() const { return _presets; }

private:
    std::vector<ViewFilterData> _presets{{}};
};

/// Gives each match the first of them.
class ViewFilterSettingsSetter final : public core::Implements<core::IInitializable, core::IDisposable> {
public:
    ViewFilterSettingsSetter(const ViewFilterDataProvider& filters, platform::Host& host)
        : _filters(filters), _host(host) {}

    void Initialize() override;
    void Dispose() override;

private:
    const ViewFilterDataProvider& _filters;
    platform::Host& _host;
    platform::Handle<platform::SceneObject> _air;
};

} // namespace battle
