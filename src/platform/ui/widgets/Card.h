#pragma once

#include "platform/ui/Build.h"

namespace platform {

/// What it takes to have a thing: a sign, and how much or where.
struct CardTerms {
    std::string_view icon;
    LocalisedText text;
};

/// What kind of thing lies on a card, where its colour doesn't say it all.
struct CardLook {
    Sprite back{.isSymbol = true}; // large and faint behind the thing
    std::optional<Color> ground;
    std::optional<Color> border; // at the foot
};

/// What a card says of the thing that it stands for. What is left out isn't seen.
struct CardContent {
    Sprite picture{.isSymbol = true};
    Color ink = Style::TextColor; // of the picture
    std::optional<Sprite> symbol; // in a corner, for things whose pictures are alike
    LocalisedText name;
    LocalisedText text;                  // what it does: said by cards that lie across
    Color color = Style::FaintTextColor; // of its rarity
    CardLook look;
    LocalisedText amount;
    CardTerms terms;
    bool isDim = false;    // one can't have it yet
    bool isMarked = false; // the thing is in use
    float turn = 0;        // of the picture, in degrees against the clock: long things lie across
    std::string id;        // of the thing, by which hints and badges find its card: the card takes it as its name
};

/// Stands for a thing in a list. Shown anew whenever that has changed, never made anew.
class Card final : public Button {
public:
    void Show(const CardContent& content);
    /// Changes the size from the next Show on. A card that is much wider than high lies across: its words stand beside
    /// the picture.
    void SetSize(Vector2 size) { Area().place.size = size; }
    void SetChosen(bool isNow) {
        isChosen = isNow;
        _edge.Object().SetActive(isNow);
    }
    /// Leaves room for what others write above the picture.
    void LeaveAbove(float height) { _picture.Area().place = PictureBelow(_above = height); }

private:
    friend Card& AddItemCard(Parent parent, const Placement& place);

    static constexpr float NameHeight = 50;
    static constexpr float TermsHeight = 22;
    static Placement NameAbove(float height) { return Placement::Bottom(NameHeight - height, 8, 6 + height); }
    static Placement PictureBelow(float height) { return Placement::Inside(16, height, 16, NameHeight + 8); }

    void StandUp(bool hasTerms);
    void LieAcross();

    float _above = 16;
    Image& _glow = AddImage(*this, Placement::Fill(1), Sprite::Round(Style::Corner));
    Image& _stripe = AddImage(*this, Placement::Bottom(4, Style::Corner, 1), Sprite::Round(2));
    Image& _back = AddImage(*this, PictureBelow(0), Sprite::Plain());
    Image& _picture = AddImage(*this, PictureBelow(_above), Sprite::Plain());
    Text& _name = AddText(*this, NameAbove(0), "",
                          {.font = &Font::Bold(), .size = Style::Small, .align = Align::Middle, .wraps = true});
    Text& _text = AddText(*this, {}, "", {.size = Style::Small, .wraps = true}, Style::FaintTextColor);
    /// Amounts stand on a ground of their own, for the picture may reach below it.
    Stack& _amounts = AddStack(*this, Placement::At({1, 0}, {0, 28}, {-7, NameHeight + 4}), Direction::Right, 5, 5);
    Text& _amount = AddLabel(_amounts, "", {.font = &Font::Bold(), .size = Style::Small});
    Image& _symbol = AddImage(*this, Placement::At({0, 0}, {32, 32}, {9, NameHeight + 4}), Sprite::Plain());
    /// The terms stand below the name, which then has one line.
    Stack& _terms = AddStack(*this, Placement::At({0.5f, 0}, {0, TermsHeight}, {0, 11}), Direction::Right, 6);
    Image& _termsIcon =
        AddImage(_terms, Placement::Middle({Style::Small, Style::Small}), Sprite::Symbol("coins"), Style::Accent);
    Text& _termsText = AddLabel(_terms, "", {.font = &Font::Bold(), .size = Style::Small});
    Image& _mark = AddImage(*this, Placement::At({0, 1}, {28, 28}, {8, -8}), Sprite::Round(14), Style::Good);
    Image& _edge = AddImage(*this, Placement::Fill(), Sprite::Line(Style::Corner, 3), Style::Accent);

public:
    /// Tells more of the thing. Both are dark until they are made active.
    Button& info = AddButton(*this, Placement::At({1, 1}, {36, 36}, {-8, -8}), "", "info");
    Image& badge = AddBadge(*this);
};

Card& AddItemCard(Parent parent, const Placement& place);

} // namespace platform
