#pragma once

#include "core/container/Implements.h"
#include "core/engine/IPool.h"
#include "core/runtime/Event.h"
#include "platform/scene/Templates.h"

#include <boost/describe.hpp>

#include <string>
#include <vector>

// Objects that appear and disappear during a match are reused. core::IPool hands them out.

namespace shell {

/// The number of objects to create from a template before the match starts.
struct InitialPoolData {
    std::string TemplateName;
    int Amount = 0;
};
BOOST_DESCRIBE_STRUCT(InitialPoolData, (), (TemplateName, Amount))

/// The record "InitialPoolDatabase": the objects to create before a match, in groups.
struct InitialPoolDatabase {
    static constexpr const char* ConfigName = "InitialPoolDatabase";

    std::vector<InitialPoolData> Weapon;
    std::vector<InitialPoolData> Loot;
    std::vector<InitialPoolData> WeaponFX;
    std::vector<InitialPoolData> Bullet;
    std::vector<InitialPoolData> Other;

    /// Adds `more` to the number of objects created from a template. Does nothing if no group lists the template.
    void TuneAmount(const std::string& templateName, int more);
};
BOOST_DESCRIBE_STRUCT(InitialPoolDatabase, (), (Weapon, Loot, WeaponFX, Bullet, Other))

/// The object pool of one scene.
class ITemplatesPool : public core::Implements<core::IPool> {
public:
    /// Returns the number of unused objects.
    virtual size_t ObjectsInPool() const = 0;
    /// Creates objects in advance. Logs a warning about templates that don't exist.
    virtual void WarmUp(const std::string& groupName, const std::vector<InitialPoolData>& datas) = 0;

    /// Raised when a new object is created. The argument is its template's name.
    core::Event<const std::string&> OnTemplateInstantiate;
};

} // namespace shell
