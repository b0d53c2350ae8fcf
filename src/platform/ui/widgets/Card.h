#pragma once

#include "platform/ui/Build.h"

namespace platform {

/// How players get an item: an icon, and a price, a required level or a source.
struct CardTerms {
    std::string_view icon;
    LocalisedText text;
};

/// Overrides parts of a card's background, for kinds of items that its colour alone doesn't distinguish.
struct CardLook {
    Sprite back{.isSymbol = true}; // large and faint, behind the picture
    std::optional<Color> background;
    std::optional<Color> border; // colour of the stripe at the bottom
};

/// The content of an item's card. Parts that are left out aren't shown.
struct CardContent {
    Sprite picture{.isSymbol = true};
    Color ink = Style::TextColor; // colour of the picture
    std::optional<Sprite> symbol; // in a corner, for items with similar pictures
    LocalisedText name;
    LocalisedText text;                  // a description, shown only on wide cards
    Color color = Style::FaintTextColor; // colour of the item's rarity
    CardLook look;
    LocalisedText amount;
    CardTerms terms;
    bool isDim = false;    // the player can't have the item yet
    bool isMarked = false; // the item is in use
    float turn = 0;        // rotation of the picture, anticlockwise in degrees; for long items
    std::string id;        // the item's id; also the object's name, so that hints and badges can find the card
};

/// A card for an item in a list. When the item changes, Show updates the card instead of building a new one.
class Card final : public Button {
public:
    void Show(const CardContent& content);
    /// Changes the size. Takes effect with the next Show. On a card that is much wider than tall, the text is next to
    /// the picture.
    void SetSize(Vector2 size) { Area().placement.size = size; }
    void SetChosen(bool isNow) {
        isChosen = isNow;
        _edge.Object().SetActive(isNow);
    }
    /// Leaves room for other content above the picture.
    void ReserveTop(float height) { _picture.Area().placement = PictureBelow(_above = height); }

private:
    friend Card& AddItemCard(Parent parent, const Placement& placement);

    static constexpr float NameHeight = 50;
    static constexpr float TermsHeight = 22;
    static Placement NameAbove(float height) { return Placement::Bottom(NameHeight - height, 8, 6 + height); }
    static Placement PictureBelow(float height) { return Placement::Inside(16, height, 16, NameHeight + 8); }

    void LayOutUpright(bool hasTerms);
    void LayOutSideways();

    float _above = 16;
    Image& _glow = AddImage(*this, Placement::Fill(1), Sprite::Round(Style::Corner));
    Image& _stripe = AddImage(*this, Placement::Bottom(4, Style::Corner, 1), Sprite::Round(2));
    Image& _back = AddImage(*this, PictureBelow(0), Sprite::Plain());
    Image& _picture = AddImage(*this, PictureBelow(_above), Sprite::Plain());
    Text& _name = AddText(*this, NameAbove(0), "",
                          {.font = &Font::Bold(), .size = Style::Small, .align = Align::Middle, .wraps = true});
    Text& _text = AddText(*this, {}, "", {.size = Style::Small, .wraps = true}, Style::FaintTextColor);
    /// Amounts have a background of their own, because the picture may be behind them.
    Stack& _amounts = AddStack(*this, Placement::At({1, 0}, {0, 28}, {-7, NameHeight + 4}), Direction::Right, 5, 5);
    Text& _amount = AddLabel(_amounts, "", {.font = &Font::Bold(), .size = Style::Small});
    Image& _symbol = AddImage(*this, Placement::At({0, 0}, {32, 32}, {9, NameHeight + 4}), Sprite::Plain());
    /// The requirement for getting the item, e.g. a price or a level. It is shown below the name, which then has only
    /// one line.
    Stack& _terms = AddStack(*this, Placement::At({0.5f, 0}, {0, TermsHeight}, {0, 11}), Direction::Right, 6);
    Image& _termsIcon =
        AddImage(_terms, Placement::Middle({Style::Small, Style::Small}), Sprite::Symbol("coins"), Style::Accent);
    Text& _termsText = AddLabel(_terms, "", {.font = &Font::Bold(), .size = Style::Small});
    Image& _mark = AddImage(*this, Placement::At({0, 1}, {28, 28}, {8, -8}), Sprite::Round(14), Style::Good);
    Image& _edge = AddImage(*this, Placement::Fill(), Sprite::Line(Style::Corner, 3), Style::Accent);

public:
    /// Shows an explanation of the item. This button and the badge are hidden until they are activated.
    Button& info = AddButton(*this, Placement::At({1, 1}, {36, 36}, {-8, -8}), "", "info");
    Image& badge = AddBadge(*this);
};

Card& AddItemCard(Parent parent, const Placement& placement);

} // namespace platform
