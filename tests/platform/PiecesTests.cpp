/*
 * Runs interface widgets through simulated input and frames and checks what they show afterwards.
 * The carousel tests share a fixture with one row of 200 wide cards, which they let scroll to rest
 * before most positions are read. The other tests build their widgets directly on the canvas or
 * the host, and act on them by taps, keys or plain calls. Reading comes after frames have been
 * run, because animated values and positions change from frame to frame.
 */
#include "platform/InterfaceTest.h"
#include "platform/ui/Animators.h"
#include "platform/ui/widgets/Card.h"
#include "platform/ui/widgets/ContextTooltip.h"
#include "platform/ui/widgets/PriceAndStats.h"
#include "platform/ui/widgets/Stage.h"
#include "platform/ui/widgets/Tabs.h"

using namespace platform;
using testing::ElementsAre;

namespace {

class CarouselTest : public InterfaceTest {
protected:
    // The width of 200 is the number by which AsideOfCurrent divides. The pointers keep the order
    // of adding and stay in the vector after a card has been removed from the carousel, so an
    // index into cards isn't always a carousel index.
    void AddCards(int count) {
        for (int i = 0; i < count; ++i) {
            cards.push_back(&AddItemCard(*carousel.content, Placement::Middle({200, 0})));
        }
    }
    void Settle() {
        for (int i = 0; i < 90; ++i) {
            Frame();
        }
    }
    /// Returns how far the current card is from the middle of the row, in card widths.
    float AsideOfCurrent() { return (MiddleOf(*carousel.CurrentCard()->Find<Card>()).x - MiddleOf(carousel).x) / 200; }

    Carousel& carousel = AddCarousel(canvas, Placement::Middle({800, 300}), 0);
    std::vector<Card*> cards;
};

} // namespace

// Tries each way of moving on the same carousel while it grows from 0 to 1 to 50 cards. JumpTo(10)
// gives a known start, so the expected indexes for 50 cards are 10 plus or minus the steps moved,
// or the target of GoTo.
TEST_F(CarouselTest, StopsAtACardHoweverItIsMoved) {
    struct Case {
        const char* by;
        std::function<void()> move;
        // Expected index of the current card, in a row of 1 or 50 cards. The longer row starts at index 10.
        int with1;
        int with50;
    };
    const Vector2 middle = Canvas::ReferenceSize * 0.5f;
    const auto strike = [this](Key key) {
        AddKeyPress(key); // the first press only shows the selection
        Frame();
        AddKeyPress(key);
        Frame();
    };
    const Case cases[] = {
        {"a short drag",
         [&] {
             // This is about a third of a card (70 / 200 = 0.35), so rounding to the nearest card
             // would return to 10. The row is expected to go on to 11.
             Drag(middle, middle - Vector2{70, 0});
         },
         0, 11},
        {"a long drag",
         [&] {
             // The drag covers less than two cards (390 / 200 = 1.95), but the row must end four
             // cards back. The difference is travel after the release.
             Drag(middle, middle + Vector2{390, 0});
         },
         0, 6},
        {"the wheel",
         [&] {
             host.Input().MoveMouse(FromAbove(middle), {});
             Frame();
             host.Input().TurnWheel(-2);
         },
         0, 12},
        {"an arrow key", [&] { strike(Key::Right); }, 0, 11},
        {"a pad", [&] { strike(Key::PadLeft); }, 0, 9},
        {"a press on the next card",
         [&] {
             Tap(middle + Vector2{200, 0});
         },
         0, 11},
        {"its arrow button", [&] { carousel.next->OnClick(); }, 0, 11},
        {"code", [&] { carousel.GoTo(30); }, 0, 30},
        {"code, beyond the end", [&] { carousel.GoTo(99); }, 0, 49},
    };
    for (const int count : {0, 1, 50}) {
        AddCards(count - static_cast<int>(cards.size()));
        for (const Case& c : cases) {
            SCOPED_TRACE(std::string(c.by) + " with " + std::to_string(count));
            carousel.JumpTo(10);
            Frame();
            Frame();
            c.move();
            Settle();
            const int index = carousel.Current();
            // Without cards there is no current card, so AsideOfCurrent would have nothing to
            // measure.
            if (count == 0) {
                EXPECT_EQ(index, -1);
                continue;
            }
            const int expected = count == 1 ? c.with1 : c.with50;
            EXPECT_EQ(index, expected);
            EXPECT_NEAR(AsideOfCurrent(), 0, 0.01f);
        }
    }
}

TEST_F(CarouselTest, KeepsTheReservedSpaceAboveCardPictures) {
    const Sprite picture = Sprite::Symbol("star");
    AddCards(2);
    // Reserved on the second card alone, and before Show. Both cards are in one row, so their
    // pictures would be at the same height if Show dropped the reservation.
    cards[1]->ReserveTop(60);
    std::vector<float> heights;
    for (Card* card : cards) {
        card->Show({.picture = picture});
        Frame();
        for (const Image* image : card->Object().FindAllInChildren<Image>()) {
            if (image->sprite.icon == picture.icon) {
                heights.push_back(MiddleOf(*image).y);
            }
        }
    }
    ASSERT_EQ(heights.size(), 2u);
    EXPECT_NE(heights[0], heights[1]) << "the room is still there after the cards have been shown";
}

// Removing card 0 moves the current card from index 3 to 2, but no change is reported, as the card
// is still the same. GoTo(4) then means cards[5], and removing that one makes cards[4] current at
// index 3. Emptying the row reports -1 once, which gives 3, 4, 3, -1.
TEST_F(CarouselTest, StaysAtTheCurrentCardWhenOthersAreRemoved) {
    std::vector<int> changes;
    carousel.OnChanged.Subscribe(lifetime, [&](int index) { changes.push_back(index); });
    AddCards(6);
    carousel.JumpTo(3);
    Frame();
    EXPECT_NEAR(AsideOfCurrent(), 0, 0.01f) << "already in the first frame";
    carousel.Remove(cards[0]->Object());
    Frame();
    EXPECT_EQ(carousel.CurrentCard(), &cards[3]->Object());
    EXPECT_NEAR(AsideOfCurrent(), 0, 0.01f);

    carousel.GoTo(4);
    Frame();
    carousel.Remove(cards[5]->Object());
    Settle();
    EXPECT_EQ(carousel.CurrentCard(), &cards[4]->Object()) << "the card that it was scrolling to has been removed";
    EXPECT_NEAR(AsideOfCurrent(), 0, 0.01f);
    for (const int card : {1, 2, 3, 4}) {
        carousel.Remove(cards[card]->Object());
    }
    Settle();
    EXPECT_THAT(changes, ElementsAre(3, 4, 3, -1));
}

TEST_F(CarouselTest, StopsWithTheLastCardAtTheRightEdgeIfCardsStartAtTheLeft) {
    carousel.startsAtEdge = true;
    const auto leftOf = [&](const Card& card) {
        return OnScreen(card.Area()).min.x - OnScreen(carousel.Object().Get<Rectangle>()).min.x;
    };
    AddCards(2);
    carousel.JumpTo(0);
    Frame();
    EXPECT_FLOAT_EQ(leftOf(*cards[0]), 200) << "all cards fit, so they are centred";
    AddCards(8);
    carousel.JumpTo(3);
    Frame();
    Frame();
    EXPECT_FLOAT_EQ(leftOf(*cards[3]), 24);
    carousel.GoTo(9);
    Settle();
    // The row ends with the same margin of 24 on the right, so the last card stops at 576 instead
    // of at 24 like card 3 above.
    EXPECT_FLOAT_EQ(leftOf(*cards[9]), 800 - 24 - 200);
    carousel.previous->OnClick();
    Settle();
    EXPECT_GT(leftOf(*cards[9]), 600) << "an arrow button always scrolls the row";

    carousel.JumpTo(4);
    Frame();
    Frame();
    // Card 4 starts at 24, so card 7 starts at 24 + 3 * 200 = 624 and is cut off at 800, but a
    // point 50 inside it can be tapped. Moving it to the left margin would reach the end of the
    // row, so the tap must scroll less than that.
    Tap(OnScreen(cards[7]->Area()).min + Vector2{50, 50});
    Settle();
    EXPECT_TRUE(carousel.next->Object().IsActive()) << "the last cards are still out of view";
    carousel.next->OnClick();
    Settle();
    EXPECT_FLOAT_EQ(leftOf(*cards[9]), 800 - 24 - 200);
    EXPECT_FALSE(carousel.next->Object().IsActive());
}

// If the arrow vanished under a resting pointer, the next click would hit the card behind it.
// Clicks on cards are counted, so the count stays 0 while the arrow remains and becomes 1 after
// the pointer has left and come back.
TEST_F(CarouselTest, KeepsTheArrowAtTheEndOfARowUntilThePointerLeavesIt) {
    carousel.startsAtEdge = true;
    AddCards(6);
    int clicks = 0;
    for (Card* card : cards) {
        card->OnClick.Subscribe(lifetime, [&] { ++clicks; });
    }
    Settle();
    const Vector2 arrow = MiddleOf(*carousel.next);
    const auto click = [&] {
        host.Input().SetKey(Key::MouseLeft, true);
        host.Input().SetKey(Key::MouseLeft, false);
        Settle();
    };
    host.Input().MoveMouse(FromAbove(arrow), {1, 0});
    for (int i = 0; i < 8; ++i) { // more often than there are cards
        click();
    }
    EXPECT_EQ(clicks, 0);
    host.Input().MoveMouse(FromAbove(MiddleOf(carousel)), {1, 0});
    Settle();
    host.Input().MoveMouse(FromAbove(arrow), {1, 0});
    click();
    EXPECT_EQ(clicks, 1) << "once the pointer has left it, the arrow is gone";
}

TEST_F(InterfaceTest, ShowsThePageOfTheSelectedTab) {
    Tabs& tabs = AddTabs(canvas, Placement::Top(50));
    Rectangle& first = AddRectangle(canvas, "First", {});
    Rectangle& second = AddRectangle(canvas, "Second", {});
    tabs.Add(Plain("First"), &first.Object());
    Toggle& tab = tabs.Add(Plain("Second"), &second.Object()).toggle;
    EXPECT_TRUE(first.Object().IsActive() && !second.Object().IsActive());
    Frame();
    Tap(tab);
    EXPECT_TRUE(!first.Object().IsActive() && second.Object().IsActive());
    EXPECT_EQ(tabs.Selected(), 1);
}

TEST_F(InterfaceTest, AnimatesNumbersAndBars) {
    EXPECT_EQ(Grouped(-1234567), "-1,234,567");
    EXPECT_EQ(Grouped(-123), "-123");

    const auto play = [this](float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.0f) {
            Frame();
        }
    };
    Text& text = AddText(canvas, {}, "");
    auto& change = text.Object().Add<ChangeText>();
    play(0.1f);
    change.Add(-20);
    play(0.5f);
    change.Add(-15);
    // -20 and -15 are added up, because the first is still shown. The 10 has the opposite sign and
    // starts afresh instead of giving -25.
    EXPECT_EQ(text.Get(), "- 35");
    change.Add(10);
    EXPECT_EQ(text.Get(), "+ 10");
    play(1.1f);
    EXPECT_EQ(text.Area().alpha, 0);
    change.Add(5);
    text.Object().SetActive(false);
    text.Object().SetActive(true);
    EXPECT_EQ(text.Area().alpha, 0) << "otherwise the text would never disappear";

    SlicedBarAnimator& health = AddSlicedBar(canvas, Placement::Middle({180, 14}), Style::Good);
    health.Set(0.3f);
    Frame();
    EXPECT_FLOAT_EQ(health.Object().FindAllInChildren<ProgressImage>().back()->Progress(), 0.3f);

    auto& number = text.Object().Add<TextAnimator>();
    number.SetAmount(5, 999);
    EXPECT_EQ(text.Get(), "5/999");
    number.SetAmount(5, 1000);
    EXPECT_EQ(text.Get(), "5/999+");
    number.CountTo(1250, 0.5f);
    play(0.6f);
    EXPECT_EQ(text.Get(), "1250");

    Rectangle& track = AddRectangle(canvas, "Track", Placement::Middle({400, 20}));
    Frame();
    auto& bar = AddImage(track, Placement::Fill(), Sprite::Plain()).Object().Add<ProgressImage>();
    // The factor alpha makes an invisible bar count as width 0. One percent of 400 would be 4, but
    // the bar shows 90, and a progress of 2 is limited to the full 400.
    const auto widthAt = [&](float progress) {
        bar.SetProgress(progress);
        Frame();
        const auto& area = bar.Object().Get<Rectangle>();
        return area.alpha * area.Size().x;
    };
    EXPECT_EQ(widthAt(0), 0);
    EXPECT_FLOAT_EQ(widthAt(0.01f), 90);
    EXPECT_FLOAT_EQ(widthAt(2), 400);
    bar.Animate(0.5f, 1);
    play(0.2f);
    // The first animation is still on its way down to 0.5, so continuing from its current value
    // would give more than 0.5 below.
    bar.Animate(0, 1);
    Frame();
    EXPECT_LE(bar.Progress(), 0.5f) << "starts from the end value of the previous animation";

    Image& filled = AddBar(canvas, Placement::Middle({400, 20}), Style::Good);
    Image& shine = AddImage(*filled.Object().Parent(), Placement::Fill(), Sprite::Plain());
    BarAnimator& shining = filled.Object().Parent()->Add<BarAnimator>(filled, shine);
    // The second run starts from the 0.96 left by the first, a drop of 0.46. The swelling is
    // sampled after 0.2 seconds, the fill after 0.5.
    for (const auto& [value, swells] : {std::pair{0.96f, false}, {0.5f, true}}) {
        shining.Animate(value, 1);
        play(0.2f);
        EXPECT_EQ(shining.Object().LocalScale().x() > 1.01f, swells);
        play(0.3f);
        EXPECT_FLOAT_EQ(filled.fill.amount, value);
    }

    ScaleUpAnimator growth;
    EXPECT_FLOAT_EQ(growth.GetTotalDuration(), 0.9f);
}

TEST_F(InterfaceTest, BuildsObjectsOnAStageOnceAndRotatesThem) {
    Stage& stage = AddStage(canvas, Placement::Middle({400, 200}));
    int built = 0;
    // The part is 5 away from the origin of the model, so it only ends up at the turntable if the
    // stage centres what was built. The test later recolours the last of the two meshes, so the
    // content hash has to cover more than the first.
    const auto build = [&](SceneObject& model) {
        ++built;
        SceneObject& part = model.AddChild("Part");
        part.SetLocalPosition({5, 0, 0});
        part.Add<MeshView>(Meshes::Box(), Material{});
        part.Add<MeshView>(Meshes::Box(), Material{});
    };
    SceneObject& box = stage.Show("Box", build);
    stage.Show("Other box", build);
    // Showing another object hides the first one but keeps it. That is why Box comes back as the
    // same object and built stays at 2.
    EXPECT_FALSE(box.IsActive());
    EXPECT_EQ(&stage.Show("Box", build), &box);
    EXPECT_EQ(built, 2);
    const SceneObject& turntable = *box.Parent();
    const SceneObject& part = *box.FindInChildren("Part");
    EXPECT_LT(part.Position().distance(turntable.Position()), 0.01f) << "the object is in the middle";

    const auto ahead = [&] { return turntable.Forward(); };
    Frame();
    core::Vector3 before = ahead();
    Drag(MiddleOf(stage), MiddleOf(stage) + Vector2{60, 0});
    EXPECT_GT(ahead().angle(before), 0.3f);
    host.Input().MoveMouse(FromAbove(MiddleOf(stage)), {1, 0});
    Frame();
    host.Input().TurnWheel(2);
    Frame();
    EXPECT_GT(stage.zoom, 1.2f);
    // This press only shows the selection, so the direction is taken after it and the turn is
    // measured from the second press.
    AddKeyPress(Key::Right);
    Frame();
    before = ahead();
    AddKeyPress(Key::Right);
    Frame();
    EXPECT_GT(ahead().angle(before), 0.1f);

    const Camera& eye = *turntable.Parent()->FindInChildren<Camera>();
    // Turning and zooming must have come to rest, or the hash would still differ from one frame to
    // the next.
    for (int frame = 0; frame < 120; ++frame) {
        Frame();
    }
    const uint64_t contentHash = eye.contentHash;
    Frame();
    EXPECT_EQ(eye.contentHash, contentHash) << "the picture isn't drawn again without changes";
    part.FindAllInChildren<MeshView>().back()->material.color = Style::Accent;
    Frame();
    EXPECT_NE(eye.contentHash, contentHash);

    stage.Object().SetActive(false);
    EXPECT_FALSE(box.IsActive()) << "an inactive stage hides its object";
}

TEST_F(InterfaceTest, ClosesATooltipOnTheNextTouchOrAfterAWhile) {
    const auto play = [this](float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.0f) {
            Frame();
        }
    };
    const Placement left = Placement::Middle({60, 60}, {-200, 0});
    const Placement right = Placement::Middle({60, 60}, {200, 0});
    Button& first = AddInfo(canvas, left, Plain("What this is for"));
    Button& second = AddInfo(canvas, right, Plain("And this"));
    const auto isShown = [](const Button& info) { return info.Object().Get<ContextTooltip>().IsShown(); };
    Frame();
    Tap(first);
    EXPECT_TRUE(isShown(first));
    play(0.5f);
    Tap(first);
    EXPECT_FALSE(isShown(first)) << "the touch that closes the tooltip must not open it again";
    play(0.4f);
    Tap(first);
    // One touch closes the tooltip of the first button and opens that of the second.
    Tap(second);
    EXPECT_TRUE(!isShown(first) && isShown(second));
    play(5.1f);
    EXPECT_FALSE(isShown(second));
    Tap(second);
    EXPECT_TRUE(isShown(second));
    Tap(Vector2{20, 20});
    play(0.5f);
    EXPECT_FALSE(isShown(second) || canvas.Object().FindInChildren("Tooltip"));
}

TEST_F(InterfaceTest, AdaptsTheDragThresholdToTheScreenDensity) {
    // The values fit a twentieth of the density with a lower limit of 8: 480 / 20 = 24, while 96 /
    // 20 = 4.8 and an unknown density of 0 both stay at 8.
    for (const auto& [dotsPerInch, threshold] : {std::pair{0.0f, 8}, {96.0f, 8}, {480.0f, 24}}) {
        host.Interface().SetDensity(dotsPerInch);
        EXPECT_EQ(host.Interface().DragThreshold(), threshold);
    }
}
