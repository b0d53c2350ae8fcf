#pragma once

#include "meta/trade/Adverts.h"
#include "shell/adverts/BuiltinVideoAd.h"

namespace shell {

/// Shows videos for which players get a reward. The game has no advertising network, so it shows its own video, once
/// per player.
class RewardedAdvertiseProvider final : public core::Implements<meta::IRewardedAdvertiseProvider> {
public:
    explicit RewardedAdvertiseProvider(IBuiltinVideoAd& video) : _video(video) {}

    bool IsReady(int32_t ads) override { return ads <= 1 && _video.IsReady(); }
    void Show(std::function<void(meta::EShowResult)> onComplete) override {
        if (!_video.IsReady()) {
            return onComplete(meta::EShowResult::Failed);
        }
        _video.Show([onComplete = std::move(onComplete)](bool) { onComplete(meta::EShowResult::Finished); });
    }

private:
    IBuiltinVideoAd& _video;
};

} // namespace shell
