/*
 * Builds item cards and fills them with content. AddItemCard creates the parts once; after that,
 * Show sets their sprites, colours and texts and hides what the content leaves out. At its end,
 * Show picks one of two layouts from the card's size, so a new size needs another Show to move the
 * parts.
 */
#include "platform/ui/widgets/Card.h"

#include "core/math/Angles.h"

namespace platform {

Card& AddItemCard(Parent parent, const Placement& placement) {
    Rectangle& area = AddRectangle(parent, "Card", placement);
    area.isTouchable = true;
    area.Object().Add<Plate>(Style::Raised, Style::Edge, 6);
    Card& card = area.Object().Add<Card>();
    AddImage(card._mark, Placement::Fill(7), Sprite::Symbol("check"), Style::DarkTextColor);
    card._amounts.fillsAcross = false;
    card._amounts.alignment = 0.5f;
    card._terms.fillsAcross = false;
    card._amounts.Object().Add<Plate>(Style::Faded(Style::Backdrop, 0.6f));
    card.info.Object().SetActive(false);
    // Brings the parts into a defined state, with the optional ones hidden, before the first real
    // content arrives.
    card.Show({});
    card.SetChosen(false);
    return card;
}

// A card is used again for other content, so whatever one call sets or activates, the next must
// set or hide. Text::Set keeps its layout if the words are the same, which makes repeated calls
// cheap.
void Card::Show(const CardContent& content) {
    constexpr float DimAlpha = 0.5f;
    const Color ink = Style::Lighter(content.color, 0.35f);
    Object().SetName(content.id.empty() ? "Card" : content.id);
    const Color background = content.look.background.value_or(content.color);
    _glow.tint = {Style::Faded(background, 0.04f), Style::Faded(background, 0.30f)};
    _stripe.tint = content.look.border.value_or(content.color);
    _back.Object().SetActive(content.look.back.icon != nullptr);
    _back.sprite = content.look.back;
    _back.tint = Style::Faded(background, 0.2f);
    _picture.sprite = content.picture;
    _picture.tint = {Style::Lighter(content.ink, 0.12f), Style::Lighter(content.ink, -0.12f)};
    _picture.Area().alpha = content.isDim ? DimAlpha : 1;
    _picture.Object().SetLocalRotation(btQuaternion(btVector3(0, 0, 1), content.turn * core::RadiansPerDegree));
    // Rotated pictures can be larger, because they reach into the corners.
    const float reach = content.turn != 0 ? 1.35f : 1;
    _picture.Object().SetLocalScale({reach, reach, 1});
    _symbol.Object().SetActive(content.symbol.has_value());
    if (content.symbol) {
        _symbol.sprite = *content.symbol;
        _symbol.tint = ink;
    }
    _name.Set(content.name);
    _name.color = ink;
    _amount.Set(content.amount);
    _amounts.Object().SetActive(!content.amount.IsEmpty());
    const bool hasTerms = !content.terms.text.IsEmpty();
    _terms.Object().SetActive(hasTerms);
    _termsText.Set(content.terms.text);
    // Without terms, the old icon can stay, because the row that contains it is hidden.
    if (hasTerms) {
        _termsIcon.sprite = Sprite::Symbol(content.terms.icon);
    }
    _mark.Object().SetActive(content.isMarked);
    _text.Set(content.text);
    const Vector2 size = Area().placement.size;
    // A card of 300 by 160 is wide, as 300 exceeds 240; one of 200 by 160 is upright.
    const bool isWide = size.y > 0 && size.x > 1.5f * size.y; // if the height is 0, the parent sets the card's size
    _text.Object().SetActive(isWide);
    isWide ? LayOutSideways() : LayOutUpright(hasTerms);
}

void Card::LayOutUpright(bool hasTerms) {
    // Only this layout heeds the room kept by ReserveTop.
    _picture.Area().placement = PictureBelow(_above);
    // Terms take 22 of the name's 50 units, which leaves 28. That is enough for one line, so the
    // name then shrinks instead of wrapping.
    _name.Area().placement = NameAbove(hasTerms ? TermsHeight : 0);
    _name.style = {
        .font = &Font::Bold(), .size = Style::Small, .align = Align::Middle, .wraps = !hasTerms, .shrinks = hasTerms};
    _amounts.Object().Get<Rectangle>().placement = Placement::At({1, 0}, {0, 28}, {-7, NameHeight + 4});
    _symbol.Area().placement = Placement::At({0, 0}, {32, 32}, {9, NameHeight + 4});
    _terms.Object().Get<Rectangle>().placement = Placement::At({0.5f, 0}, {0, TermsHeight}, {0, 11});
}

// Sets anew what LayOutUpright places as well, since SetSize can turn one kind of card into the
// other. It needs a height above 0, which Show has checked.
void Card::LayOutSideways() {
    constexpr float Margin = 18;
    constexpr float Line = 34;
    constexpr float MaxPictureHeight = 200;
    const float height = Area().placement.size.y;
    // A height of 160 gives a picture of 144 and text from 174; a height of 300 reaches the limit
    // of 200, with text from 230.
    const float picture = std::min(height - 16, MaxPictureHeight);
    const float left = picture + 30; // start of the text
    _picture.Area().placement = Placement::Left(picture, 12, 12);
    // On tall cards, keeps the text level with the picture.
    const float above = Margin - 4 + std::max(0.0f, height - MaxPictureHeight) * 0.6f;
    _name.Area().placement = Placement::Inside(left, above, Margin, height - above - Line - 4);
    _name.style = {.font = &Font::Bold(), .size = Style::Heading - 4, .shrinks = true};
    _text.Area().placement = Placement::Inside(left, above + Line + 6, Margin, Margin + TermsHeight);
    _text.vertically = Align::Start;
    _amounts.Object().Get<Rectangle>().placement = Placement::At({1, 0}, {0, 28}, {-12, 14});
    _symbol.Area().placement = Placement::At({0, 0}, {32, 32}, {12, 14});
    _terms.Object().Get<Rectangle>().placement = Placement::At({0, 0}, {0, TermsHeight}, {left, 17});
}

} // namespace platform
