#pragma once

#include "platform/ui/Rectangle.h"

namespace platform {

/// Marks a control that stands in a row with its caption: arrows up and down find it wherever they meet the row.
class FormRow final : public Component {
public:
    explicit FormRow(const Rectangle& around) : row(around) {}

    const Rectangle& row;
};

} // namespace platform
