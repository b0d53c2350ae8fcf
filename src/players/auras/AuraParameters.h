/*
 * Turns a list of designer-defined aura rows into a database keyed by aura id. The database's
 * constructor copies each row into a shared object of its own, so it keeps no link to the
 * provider.
 */
#pragma once

#include "core/tables/Database.h"
#include "players/auras/AuraId.h"

#include <vector>

namespace players {

/// Designer-defined numbers for an aura.
struct AuraParameters {
    // The type is written with its namespace because the member has the same name and hides it
    // inside this struct.
    players::AuraId AuraId;
    std::vector<float> Parameters;

    const players::AuraId& RowId() const { return AuraId; }
};
BOOST_DESCRIBE_STRUCT(AuraParameters, (), (AuraId, Parameters))

struct AuraParametersProvider {
    std::vector<AuraParameters> Items;
};
BOOST_DESCRIBE_STRUCT(AuraParametersProvider, (), (Items))

using IAurasParametersDatabase = core::IDatabase<AuraId, AuraParameters>;

class AurasParametersDatabase final : public core::Extends<core::ADatabase<AuraId, AuraParameters>> {
public:
    /// Throws if an aura is listed twice.
    explicit AurasParametersDatabase(const AuraParametersProvider& provider)
        : Extends(core::TypeName<AurasParametersDatabase>()) {
        for (const AuraParameters& item : provider.Items) {
            Add(item.AuraId, std::make_shared<AuraParameters>(item));
        }
    }
};

} // namespace players
