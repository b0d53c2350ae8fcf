#pragma once

#include "platform/scene/SceneTree.h"
#include "platform/ui/Build.h"

#include <memory>

namespace shell {

/// Shows how far a start or a switch has come. Scenes are loaded in two parts, each of which has its share of the bar.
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
    float _progress = 0; // where the bar is heading
};

AsyncProgressBarView& AddProgressBar(platform::Parent parent, const platform::Placement& place);

} // namespace shell
