#include "battle/map/ViewFilters.h"

#include "core/text/Format.h"
#include "platform/drawing/Views.h"

namespace battle {

const ViewFilterData& ViewFilterDataProvider::GetFilterData(int32_t presetIndex) const {
    const auto found = std::ranges::find(_presets, presetIndex, &ViewFilterData::PresetIndex);
    if (found == _presets.end()) {
        throw core::KeyNotFoundError(core::Format("There is no view filter {0}", presetIndex));
    }
    return *found;
}

void ViewFilterSettingsSetter::Initialize() {
    _air = _host.Tree().Add("Air");
    _air->Add<platform::AirView>(_filters.GetFilterData(0).Air);
}

void ViewFilterSettingsSetter::Dispose() {
    if (_air) {
        _air->Destroy();
    }
}

} // namespace battle
