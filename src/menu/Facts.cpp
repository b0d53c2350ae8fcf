/*
 * Shows a list of facts in a row of boxes that are created on demand and then reused. Show matches
 * facts to boxes by position, hides the boxes left over, and hands counts to ShowCount, which
 * remembers the last count of each box to decide whether to animate.
 */
#include "menu/Facts.h"

namespace menu {

using namespace platform;

constexpr float FieldHeight = 58;

FactRow::FactRow(Stack& column) : _row(AddWideRow(column, Placement::Middle({0, FieldHeight}))) {}

FactRow::Field FactRow::AddField() const {
    Rectangle& field = AddRectangle(_row, "Fact", Placement::Middle({0, FieldHeight}));
    // The same growth for each box gives them equal shares of the row.
    field.growth = 1;
    field.Object().Add<Plate>(Style::Raised);
    Text& name = AddText(field, Placement::Top(22, 12, 6), "", {.size = Style::Small - 2, .shrinks = true},
                         Style::FaintTextColor);
    Text& value =
        AddText(field, Placement::Bottom(28, 12, 4), "", {.font = &Font::Bold(), .size = Style::Body, .shrinks = true});
    // Lies in the same place as the value, and is aligned to the end so that the two can share a
    // line.
    Text& change = AddText(field, Placement::Bottom(28, 12, 4), "",
                           {.font = &Font::Bold(), .size = Style::Small, .align = Align::End, .shrinks = true});
    return {&name, &value, &change, &value.Object().Add<TextAnimator>(), &value.Object().Add<TextAnimator>()};
}

void FactRow::ShowCount(Field& field, int32_t count, bool isSame) {
    constexpr float Seconds = 0.8f;
    const int32_t before = std::exchange(field.count, count);
    // Another item's count is written even if it is equal, as the box may have been showing a text
    // value.
    if (isSame && before == count) {
        return;
    }
    // For the same item, 10 to 15 counts up from 10 in 0.8 seconds and flashes. A fall from 15 to
    // 10, or a different item, gets a duration of 0.
    const bool isMore = isSame && before < count;
    field.number->CountTo(count, isMore ? Seconds : 0, before);
    if (isMore) {
        field.flash->Animate();
    }
}

void FactRow::Show(const std::vector<Fact>& facts, bool isSame) {
    _row.Object().SetActive(!facts.empty());
    // Boxes are never removed: after four facts, a list of two leaves the last two boxes hidden
    // for later.
    while (_fields.size() < facts.size()) {
        _fields.push_back(AddField());
    }
    for (size_t i = 0; i < _fields.size(); ++i) {
        Field& field = _fields[i];
        // The parent of the name is the box itself, so this hides its background and all its texts
        // together.
        field.name->Object().Parent()->SetActive(i < facts.size());
        if (i < facts.size()) {
            field.name->Set(facts[i].name);
            if (facts[i].count) {
                ShowCount(field, *facts[i].count, isSame);
            } else {
                field.value->Set(facts[i].value);
            }
            field.change->Set(facts[i].change);
            field.change->color = facts[i].isBetter ? Style::Good : Style::Bad;
        }
    }
}

} // namespace menu
