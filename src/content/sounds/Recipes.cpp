#include "content/sounds/Timbres.h"

#include <algorithm>
#include <iterator>

namespace content {

std::span<const Recipe> Recipes() {
    static const std::vector<Recipe> recipes = [] {
        std::vector<Recipe> all;
        for (auto subject :
             {WeaponRecipes, ImpactRecipes, PlayerRecipes, SignalRecipes, MusicRecipes, AmbienceRecipes}) {
            std::ranges::move(subject(), std::back_inserter(all));
        }
        return all;
    }();
    return recipes;
}

} // namespace content
