#pragma once

#include "core/config/IConfigReader.h"
#include "core/container/Container.h"

namespace core {

/// Binds a record, read when it is first asked for.
template <class T>
void BindRecord(Container& container) {
    container.BindFactory<T>(
        [](Container& c) { return std::make_unique<T>(c.Get<IConfigReader>().template GetData<T>()); });
}

/// Binds a part of a record that is bound already: BindField<&GameSettings::_gliding>(container).
template <auto Field>
void BindField(Container& container) {
    [&]<class TRecord, class T>(T TRecord::*) {
        container.BindFactory<T>([](Container& c) -> T& { return c.Get<TRecord>().*Field; });
    }(Field);
}

} // namespace core
