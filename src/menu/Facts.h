#pragma once

#include "menu/Widgets.h"
#include "platform/ui/Animators.h"

#include <vector>

namespace menu {

/// A number that one compares: what it is of, how much, and how that differs from what is in use.
struct Fact {
    LocalisedText name;
    LocalisedText value;
    LocalisedText change; // empty where nothing differs
    bool isBetter = true;
    std::optional<int32_t> count{}; // in place of the value: what one has of it, which runs up when one gets more
};

/// A few of them beside each other, in fields of the same width.
class FactRow final {
public:
    explicit FactRow(Stack& column);

    /// Shows facts of the same thing as before, or of another one.
    void Show(const std::vector<Fact>& facts, bool isSame = false);

private:
    struct Field {
        Text* name;
        Text* value;
        Text* change;
        platform::TextAnimator* number;
        platform::TextAnimator* flash;
        int32_t count = 0;
    };
    Field AddField() const;
    static void ShowCount(Field& field, int32_t count, bool isSame);

    Stack& _row;
    std::vector<Field> _fields;
};

} // namespace menu
