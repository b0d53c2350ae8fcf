/*
 * Looks up the two parallel lists of a stored dictionary and returns their nodes, so that a reader
 * can pair keys and values by index.
 */
#include "storage/SerializableDictionary.h"

namespace storage {

std::pair<core::JsonNode, core::JsonNode> KeysAndValues(const core::JsonNode& dictionary) {
    const auto keys = dictionary.Find("_keys");
    const auto values = dictionary.Find("_values");
    if (!keys || !values) {
        dictionary.Fail("expected the lists _keys and _values");
    }
    // JsonTraits::Read counts by the keys, so a shorter list of values would be indexed past its
    // end.
    if (keys->ItemCount() != values->ItemCount()) {
        dictionary.Fail(core::Format("there are {0} keys and {1} values after deserialization. Make sure that both key "
                                     "and value types are serializable.",
                                     keys->ItemCount(), values->ItemCount()));
    }
    return {*keys, *values};
}

} // namespace storage
