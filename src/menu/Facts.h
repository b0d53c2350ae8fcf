#pragma once

#include "menu/Pieces.h"

#include <vector>

namespace menu {

/// A number that one compares: what it is of, how much, and how that differs from what is in use.
struct Fact {
    Words name;
    Words value;
    Words change; // empty where nothing differs
    bool isBetter = true;
};

/// A few of them beside each other, in fields of the same width.
class FactRow final {
public:
    explicit FactRow(Stack& column);

    void Show(const std::vector<Fact>& facts);

private:
    struct Field {
        Text* name;
        Text* value;
        Text* change;
    };
    Field AddField() const;

    Stack& _row;
    std::vector<Field> _fields;
};

} // namespace menu
