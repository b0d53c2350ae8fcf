#pragma once

#include "meta/trade/Adverts.h"
#include "shell/adverts/BuiltinVideoAd.h"

namespace shell {

/// Rewards the player for watching a video. The game has no advertising network, so it shows its own video, once per
/// player.
class RewardedAdvertiseProvider final : public core::Implements<meta::IRewardedAdvertiseProvider> {
public:
    explicit RewardedAdvertiseProvider(IBuiltinVideoAd& film) : _film(film) {}

    bool IsReady(int32_t films) override { return films <= 1 && _film.IsReady(); }
    void Show(std::function<void(meta::EShowResult)> onComplete) override {
        if (!_film.IsReady()) {
            return onComplete(meta::EShowResult::Failed);
        }
        _film.Show([onComplete = std::move(onComplete)](bool) { onComplete(meta::EShowResult::Finished); });
    }

private:
    IBuiltinVideoAd& _film;
};

} // namespace shell
