#pragma once

#include "core/container/Implements.h"
#include "core/engine/IPool.h"
#include "core/runtime/Event.h"
#include "platform/scene/Templates.h"

#include <boost/describe.hpp>

#include <string>
#include <vector>

// Objects that come and go in play are made once and used again. core::IPool hands them out.

namespace shell {

/// How many objects of a template are made before play.
struct InitialPoolData {
    std::string TemplateName;
    int Amount = 0;
};
BOOST_DESCRIBE_STRUCT(InitialPoolData, (), (TemplateName, Amount))

/// The record "InitialPoolDatabase", group by group.
struct InitialPoolDatabase {
    static constexpr const char* ConfigName = "InitialPoolDatabase";

    std::vector<InitialPoolData> Weapon;
    std::vector<InitialPoolData> Loot;
    std::vector<InitialPoolData> WeaponFX;
    std::vector<InitialPoolData> Bullet;
    std::vector<InitialPoolData> Other;

    /// Adds so many more of a template, if it is in any group.
    void TuneAmount(const std::string& templateName, int more);
};
BOOST_DESCRIBE_STRUCT(InitialPoolDatabase, (), (Weapon, Loot, WeaponFX, Bullet, Other))

/// The pool of one scene, which ends with it.
class ITemplatesPool : public core::Implements<core::IPool> {
public:
    /// All that wait to be used.
    virtual size_t ObjectsInPool() const = 0;
    /// Makes objects before they are needed. Templates that don't exist are logged.
    virtual void WarmUp(const std::string& groupName, const std::vector<InitialPoolData>& datas) = 0;

    /// A new object had to be made; with its template's name.
    core::Event<const std::string&> OnTemplateInstantiate;
};

} // namespace shell
