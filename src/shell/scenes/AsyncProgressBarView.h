#pragma once

#include "platform/scene/SceneTree.h"
#include "platform/ui/Build.h"

#include <memory>

namespace shell {

/// The progress of a scene switch or restart. Scenes are loaded in two parts, and each part fills its share of the bar.
class AsyncProgressBarView final : public platform::Component {
public:
    explicit AsyncProgressBarView(platform::Image& bar) : _bar(bar) {}

    void OnUpdate(float deltaSeconds) override;

    void SetProgress(float progress);
    void SetOperation(std::shared_ptr<const platform::SceneLoading> loading);
    void ResetAsyncCounter() { _part = 0; }

private:
    platform::Image& _bar;
    std::shared_ptr<const platform::SceneLoading> _loading;
    int _part = 0;
    float _progress = 0; // the value that the bar moves towards
};

AsyncProgressBarView& AddProgressBar(platform::Parent parent, const platform::Placement& placement);

} // namespace shell
