/*
 * Transfers stats between plain models and the operations that buffs modify. One compile-time loop
 * pairs up the stats of both objects, and CopyStat or ApplyStat picks the conversion by the types
 * of each pair.
 */
#include "players/character/CharacterModel.h"

#include <boost/mp11.hpp>

namespace players {

namespace {

template <class TStats>
using StatList = boost::describe::describe_members<TStats, boost::describe::mod_public>;

/// Calls `callback` with each stat of `from` and the same stat of `to`.
template <class TFrom, class TTo, class F>
void ForEachStat(const CharacterStats<TFrom>& from, CharacterStats<TTo>& to, F callback) {
    using FromList = StatList<CharacterStats<TFrom>>;
    using ToList = StatList<CharacterStats<TTo>>;
    // Both lists come from the same template, so an index means the same stat in each; index 1 is
    // HealthMaximum. A stat missing from BOOST_DESCRIBE_CLASS would be skipped silently.
    boost::mp11::mp_for_each<boost::mp11::mp_iota<boost::mp11::mp_size<FromList>>>([&](auto index) {
        callback(from.*boost::mp11::mp_at<FromList, decltype(index)>::pointer,
                 to.*boost::mp11::mp_at<ToList, decltype(index)>::pointer);
    });
}

using Multiplier = std::shared_ptr<DamageMultiplier>;

struct CopyStat {
    void operator()(float from, float& to) const { to = from; }
    void operator()(float from, Operation& to) const { to = Operation(from); }
    // Writes into the existing target, so neither pointer may be null, and other holders of that
    // target see the new values.
    void operator()(const Multiplier& from, const Multiplier& to) const { to->CopyValuesFrom(*from); }
};

struct ApplyStat {
    void operator()(const Operation& from, float& to) const { to = from.Value(); }
    void operator()(const Multiplier& from, Multiplier& to) const { to = from; }
};

} // namespace

void CharacterModel::CopyTo(CharacterModel& other) const {
    ForEachStat(*this, other, CopyStat());
}

void CharacterModel::CopyTo(BuffedCharacter& other) const {
    ForEachStat(*this, other, CopyStat());
}

void BuffedCharacter::ApplyTo(CharacterModel& character) const {
    ForEachStat(*this, character, ApplyStat());
}

} // namespace players
