#include "content/sounds/Synthesis.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

using namespace content;

TEST(Sounds, AreAsLoudAsMeantWithoutClipsOrClicks) {
    for (const Recipe& recipe : Recipes()) {
        for (int variant = 1; variant <= (recipe.varies ? VariantCount : 1); ++variant) {
            SCOPED_TRACE(std::string(recipe.name) + std::to_string(variant));
            const std::vector<float> samples = Synthesize(recipe, variant);
            ASSERT_FALSE(samples.empty());
            EXPECT_NEAR(Loudness(samples), recipe.loudness, 1);
            EXPECT_LT(std::abs(*std::ranges::max_element(samples, {}, [](float s) { return std::abs(s); })), 0.9f);

            const float seam = recipe.loopSeconds > 0 ? std::abs(samples.front() - samples.back())
                                                      : std::max(std::abs(samples.front()), std::abs(samples.back()));
            EXPECT_LT(seam, recipe.loopSeconds > 0 ? 0.1f : 0.01f);
        }
    }
}
