#pragma once

#include "core/config/IConfigReader.h"
#include "core/container/Container.h"

namespace core {

/// Binds a configuration record, which is read when first needed.
template <class T>
void BindRecord(Container& container) {
    container.BindFactory<T>(
        [](Container& c) { return std::make_unique<T>(c.Get<IConfigReader>().template GetData<T>()); });
}

/// Binds a field of a record that is already bound: BindField<&GameSettings::_gliding>(container).
template <auto Field>
void BindField(Container& container) {
    [&]<class TRecord, class T>(T TRecord::*) {
        container.BindFactory<T>([](Container& c) -> T& { return c.Get<TRecord>().*Field; });
    }(Field);
}

} // namespace core
