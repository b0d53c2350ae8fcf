/*
 * Looks up a variable and compares its type key, which is what makes the static cast in the
 * header's templated Find valid.
 */
#include "trees/Blackboard.h"

namespace trees {

AVariable* Blackboard::Find(const std::string& name, core::TypeKey type) const {
    const std::unique_ptr<AVariable>* variable = _variables.Find(name);
    if (!variable) {
        return nullptr;
    }
    if ((*variable)->Type != type) {
        throw core::ArgumentError("The variable '" + name + "' is of type " + core::TypeName((*variable)->Type) +
                                  ", not " + core::TypeName(type) + ".");
    }
    return variable->get();
}

} // namespace trees
