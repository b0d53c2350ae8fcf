/*
 * Builds small interfaces on a canvas, feeds them simulated touches, mouse moves and key presses,
 * and checks the resulting positions, clicks, selections and scroll offsets. A test typically adds
 * its controls, runs `Frame()` so that they have a place on the screen, sends input and then
 * compares counters or values that its handlers have filled. The order matters, since a change to
 * the controls usually needs another frame before the next input can depend on it. Tests of double
 * clicks share a fixture that plays timed clicks at several frame rates, because the outcome must
 * not depend on how the clicks fall into frames.
 */
#include "platform/DriverLeaks.h"
#include "platform/InterfaceTest.h"
#include "platform/host/Display.h"
#include "platform/ui/widgets/PriceAndStats.h"
#include "platform/ui/widgets/Tabs.h"

using namespace platform;
using testing::ElementsAre;

namespace {

// Compares the four edges separately, so that a failure names the edge that is wrong. The
// tolerance of a hundredth of a unit absorbs rounding from scaling the interface.
void ExpectBox(const Box& box, const Box& expected) {
    EXPECT_NEAR(box.min.x, expected.min.x, 0.01f);
    EXPECT_NEAR(box.min.y, expected.min.y, 0.01f);
    EXPECT_NEAR(box.max.x, expected.max.x, 0.01f);
    EXPECT_NEAR(box.max.y, expected.max.y, 0.01f);
}

} // namespace

// Lays out the same three rectangles again for each screen, which also shows that no result of an
// earlier size is left over. `middle` is a child of `inside`, so its position depends on its
// parent's edges and not directly on the screen.
TEST_F(InterfaceTest, KeepsRectanglesAtTheirAnchorsOnEveryScreen) {
    const Rectangle& corner = AddRectangle(canvas, "Corner", Placement::At({1, 1}, {100, 50}, {-10, -20}));
    const Rectangle& inside = AddRectangle(canvas, "Inside", Placement::Inside(10, 20, 30, 40));
    const Rectangle& middle = AddRectangle(inside, "Middle", Placement::Middle({200, 100}));
    struct Case {
        const char* screen;
        Vector2 size;
        Box corner;
        Box inside;
        Vector2 middle;
    };
    for (const Case& c : {
             // At this size one unit is one pixel. The corner's maximum is 1280 - 10 = 1270 and
             // 720 - 20 = 700. `Inside(10, 20, 30, 40)` takes the margins in the order left, top,
             // right, bottom, and y grows upwards, so y runs from 40 to 720 - 20 = 700. The other
             // screens scale by the smaller of width / 1280 and height / 720: 2560 x 1920 gives 2
             // rather than 2.67, and 840 x 360 gives 0.5 rather than 0.66.
             Case{"16:9", {1280, 720}, {{1170, 650}, {1270, 700}}, {{10, 40}, {1250, 700}}, {630, 370}},
             Case{"4:3, twice the resolution",
                  {2560, 1920},
                  {{2340, 1780}, {2540, 1880}},
                  {{20, 80}, {2500, 1880}},
                  {1260, 980}},
             Case{"21:9, half the resolution", {840, 360}, {{785, 325}, {835, 350}}, {{5, 20}, {825, 350}}, {415, 185}},
         }) {
        SCOPED_TRACE(c.screen);
        host.Interface().SetScreen(c.size);
        host.Interface().LayOut();
        ExpectBox(OnScreen(corner), c.corner);
        ExpectBox(OnScreen(inside), c.inside);
        EXPECT_NEAR(middle.ScreenPosition().x, c.middle.x, 0.01f);
        EXPECT_NEAR(middle.ScreenPosition().y, c.middle.y, 0.01f);
    }
}

// The parent is turned by 90 degrees and doubled in size, so a position on the screen has to be
// converted through rotation and scale before it can become the marker's placement.
TEST_F(InterfaceTest, MovesARotatedRectangleToAPointOnTheScreen) {
    Rectangle& turned = AddRectangle(canvas, "Turned", Placement::Fill());
    turned.Object().SetLocalRotation(btQuaternion(btVector3(0, 0, 1), SIMD_HALF_PI));
    turned.Object().SetLocalScale({2, 2, 1});
    Rectangle& marker = AddRectangle(turned, "Marker", Placement::At({0, 0}, {10, 10}));
    // The parent needs its final place on the screen before `MoveToScreen()` can convert a point
    // relative to it.
    Frame();
    marker.MoveToScreen({300, 200});
    host.Interface().LayOut();
    EXPECT_NEAR(marker.ScreenPosition().x, 300, 0.01f);
    EXPECT_NEAR(marker.ScreenPosition().y, 200, 0.01f);
    // The marker's lower left corner is at (300, 200). Its 10 x 10 units are doubled to 20 x 20
    // and turned to the left, so it covers x from 280 to 300 and y from 200 to 220. Without the
    // rotation it would start at x = 300 and miss this point.
    EXPECT_TRUE(marker.Contains({295, 205})) << "the rectangle's corner has rotated as well";
}

TEST_F(InterfaceTest, DistributesSpaceInRowsAndWrapsRowsThatAreTooLong) {
    Stack& row = AddStack(canvas, Placement::At({0, 1}, {300, 200}), Direction::Right, 10, 5);
    // Keeps the row at its width of 300. If it shrank to fit its children, there would be no space
    // left for `b` to grow into.
    row.Object().Get<Rectangle>().fitsContentWidth = false;
    Rectangle& a = AddRectangle(row, "A", Placement::Middle({50, 20}));
    Rectangle& b = AddRectangle(row, "B", Placement::Middle({50, 20}));
    Rectangle& c = AddRectangle(row, "C", Placement::Middle({50, 20}));
    b.growth = 1;
    Frame();
    // The row covers y from 520 to 720, and its padding of 5 leaves 525 to 715, which the children
    // fill although they ask for a height of 20. Across, 300 - 2 * 5 of padding - 2 * 10 of gaps -
    // 2 * 50 for `a` and `c` leaves 170 for `b`, so it runs from 65 to 235.
    ExpectBox(OnScreen(a), {{5, 525}, {55, 715}});
    ExpectBox(OnScreen(b), {{65, 525}, {235, 715}});
    ExpectBox(OnScreen(c), {{245, 525}, {295, 715}});

    // An inactive child takes neither space nor a gap, so `b` moves to the start of the row. After
    // it, `c` would end at 255 + 10 + 50 = 315, beyond the inner edge at 295, and goes to a second
    // line. With `fillsAcross` off, both keep their height of 20, and the lines are 10 apart: 695
    // - 10 = 685.
    a.Object().SetActive(false);
    b.growth = 0;
    b.placement.size.x = 250;
    row.wraps = true;
    row.fillsAcross = false;
    Frame();
    ExpectBox(OnScreen(b), {{5, 695}, {255, 715}});
    ExpectBox(OnScreen(c), {{5, 665}, {55, 685}});
}

TEST_F(InterfaceTest, ClicksAButtonOnlyIfThePressEndsOnIt) {
    Button& button = AddButton(canvas, Placement::Middle({200, 50}), Plain("Play"));
    // `ClicksOn()` returns a reference to a counter that goes on counting, so the checks below see
    // the total since this line and not the clicks of a single step.
    const int& clicks = ClicksOn(button);
    Frame();
    Tap(button);
    EXPECT_EQ(clicks, 1);
    Touch(PointerChange::Kind::Down, MiddleOf(button));
    Touch(PointerChange::Kind::Up, {10, 10});
    EXPECT_EQ(clicks, 1) << "a press that ends outside the button isn't a click";
    Touch(PointerChange::Kind::Down, MiddleOf(button));
    Touch(PointerChange::Kind::Cancel, MiddleOf(button));
    EXPECT_EQ(clicks, 1) << "a cancelled touch isn't a click";
    // Both fingers are down before the first one is lifted. The total rises from 1 to 2, so the
    // two overlapping presses add a single click.
    Touch(PointerChange::Kind::Down, MiddleOf(button), 0);
    Touch(PointerChange::Kind::Down, MiddleOf(button), 1);
    Touch(PointerChange::Kind::Up, MiddleOf(button), 0);
    Touch(PointerChange::Kind::Up, MiddleOf(button), 1);
    EXPECT_EQ(clicks, 2) << "two fingers make one click";
    host.Input().MoveMouse(FromAbove(MiddleOf(button)), {});
    for (const bool isDown : {true, false}) {
        host.Input().SetKey(Key::MouseRight, isDown);
        Frame();
    }
    EXPECT_EQ(clicks, 2) << "the right mouse button doesn't click";
    // Tries the two ways to disable the button one at a time. `isInteractable` is restored before
    // the canvas disables its controls, so the second tap is stopped by the canvas alone.
    button.isInteractable = false;
    Tap(button);
    button.isInteractable = true;
    canvas.enablesControls = false;
    Frame();
    Tap(button);
    EXPECT_EQ(clicks, 2) << "disabled buttons can't be clicked";
}

TEST_F(InterfaceTest, SendsTouchesToTheTopmostVisibleControl) {
    // On a canvas 1280 wide, the window covers x from 490 to 790, `below` 540 to 740 and `above`
    // 640 to 840. The point `both` at x = 690 is on both buttons. Adding 120 gives 810, which is
    // still on `above` but outside the clipping window.
    Rectangle& window = AddPanel(canvas, Placement::Middle({300, 300}));
    window.clips = true;
    Button& below = AddButton(window, Placement::Middle({200, 200}), Plain("Below"));
    Button& above = AddButton(window, Placement::Middle({200, 200}, {100, 0}), Plain("Above"));
    const int& belowClicks = ClicksOn(below);
    const int& aboveClicks = ClicksOn(above);
    Frame();
    const Vector2 both = Canvas::ReferenceSize * 0.5f + Vector2{50, 0};
    Tap(both);
    EXPECT_EQ(aboveClicks, 1);
    Tap(both + Vector2{120, 0});
    EXPECT_EQ(aboveClicks, 1) << "this part of the button is clipped";
    // A control that doesn't receive pointers lets them through to the one behind it, so the same
    // point now reaches `below`.
    above.Area().receivesPointers = false;
    Frame();
    Tap(both);
    EXPECT_EQ(belowClicks, 1);
    above.Area().receivesPointers = true;
    // Index 1 is the last place among the two siblings, which puts `below` in front.
    below.Object().SetSiblingIndex(1);
    Frame();
    Tap(both);
    EXPECT_EQ(belowClicks, 2) << "the last sibling is on top";
    EXPECT_EQ(aboveClicks, 1);
}

TEST_F(InterfaceTest, LetsTwoFingersHoldTwoButtons) {
    Button& fire = AddButton(canvas, Placement::At({0, 0}, {100, 100}), Plain("Fire"));
    Button& jump = AddButton(canvas, Placement::At({1, 0}, {100, 100}), Plain("Jump"));
    Frame();
    Touch(PointerChange::Kind::Down, MiddleOf(fire), 0);
    Touch(PointerChange::Kind::Down, MiddleOf(jump), 1);
    EXPECT_TRUE(fire.IsPressed() && jump.IsPressed());
    EXPECT_EQ(host.Interface().Pointers().size(), 2u);
    Touch(PointerChange::Kind::Up, MiddleOf(fire), 0);
    EXPECT_TRUE(!fire.IsPressed() && jump.IsPressed());
}

// The finger is lifted while the button is inactive. The button must still lose its pressed state,
// or it would seem to be held when it is shown again.
TEST_F(InterfaceTest, ReleasesAHiddenButtonWhenItsFingerIsLifted) {
    Button& button = AddButton(canvas, Placement::Middle({100, 100}), Plain("Fire"));
    Frame();
    Touch(PointerChange::Kind::Down, MiddleOf(button));
    button.Object().SetActive(false);
    Touch(PointerChange::Kind::Up, MiddleOf(button));
    button.Object().SetActive(true);
    Frame();
    EXPECT_FALSE(button.IsPressed());
}

TEST_F(InterfaceTest, GivesFingersThatAreAlreadyDownToAControlThatAppears) {
    // Records the events for fingers that were already down when the control appeared. The number
    // of events shows whether a finger is reported once or again in each frame.
    struct Stick final : PointerTarget {
        bool OnPointerFound(const PointerEvent& event) override {
            touches.push_back(event);
            return true;
        }
        std::vector<PointerEvent> touches;
    };
    const Vector2 middle = Canvas::ReferenceSize * 0.5f;
    Rectangle& bar = AddPanel(canvas, Placement::Middle({100, 100}));
    Frame();
    Touch(PointerChange::Kind::Down, middle);
    // The finger went down on the bar, so once the bar is gone no control holds it while it stays
    // on the screen.
    bar.Object().Destroy(); // e.g. with the menu, when a match begins
    Frame();
    Rectangle& area = AddRectangle(canvas, "Stick", Placement::Middle({100, 100}));
    area.isTouchable = true;
    auto& stick = area.Object().Add<Stick>();
    // Two frames run on purpose: the finger must be reported once, not once per frame.
    Frame();
    Frame();
    ASSERT_EQ(stick.touches.size(), 1u);

    // Moves the finger 200 to the right, well outside the area of 100 x 100. When the control
    // comes back, the finger is therefore matched by where it went down, and the event carries
    // that point, `middle`, instead of its present position.
    Touch(PointerChange::Kind::Move, middle + Vector2{200, 0});
    area.Object().SetActive(false); // e.g. behind the menu of the match
    Frame();
    area.Object().SetActive(true);
    Frame();
    ASSERT_EQ(stick.touches.size(), 2u) << "the finger returns to the control that it went down on";
    EXPECT_EQ(stick.touches.back().position, middle);
    Frame();
    EXPECT_EQ(stick.touches.size(), 2u);
}

TEST_F(InterfaceTest, HidesClicksOnControlsFromTheGame) {
    AddButton(canvas, Placement::At({0, 0}, {100, 100}), Plain("Menu"));
    Frame();
    Input& input = host.Input();
    // Clicks with the mouse at a place and tells whether the game sees the button as pressed. The
    // result is read between `Advance()`, in which the interface can claim the click, and
    // `BeginFrame()`, which starts the next frame. The button is released at the end, so each call
    // begins with a fresh press.
    const auto gameSeesClickAt = [&](Vector2 place) {
        input.MoveMouse(FromAbove(place), {});
        input.SetKey(Key::MouseLeft, true);
        host.Advance(1.0 / 60);
        const bool isSeen = input.WasPressed(Key::MouseLeft) && input.IsDown(Key::MouseLeft);
        input.BeginFrame();
        EXPECT_EQ(input.IsDown(Key::MouseLeft), isSeen) << "the same applies while the button is held";
        input.SetKey(Key::MouseLeft, false);
        Frame();
        return isSeen;
    };
    EXPECT_FALSE(gameSeesClickAt({50, 50}));
    EXPECT_TRUE(gameSeesClickAt({500, 50}));
    // The same place as in the first call now gives the opposite result, because a captured mouse
    // has no pointer that could be over the button.
    input.CaptureMouse(true);
    EXPECT_TRUE(gameSeesClickAt({50, 50})) << "a hidden pointer touches nothing";
}

// The finger is lifted while the game is hidden. No touch may remain afterwards, the held button
// must not count a click, and the next tap elsewhere must work as usual.
TEST_F(InterfaceTest, ForgetsAllTouchesWhenTheGameIsHidden) {
    Button& held = AddButton(canvas, Placement::At({0, 0}, {100, 50}), "Held");
    Button& next = AddButton(canvas, Placement::At({1, 1}, {100, 50}), "Next");
    Frame();
    const int& heldClicks = ClicksOn(held);
    const int& nextClicks = ClicksOn(next);
    Touch(PointerChange::Kind::Down, MiddleOf(held));
    host.SetHidden(true);
    Touch(PointerChange::Kind::Up, MiddleOf(held));
    host.SetHidden(false);
    EXPECT_TRUE(host.Interface().Pointers().empty());
    Tap(next);
    EXPECT_EQ(heldClicks, 0);
    EXPECT_EQ(nextClicks, 1);
}

TEST_F(InterfaceTest, ScrollsAListEvenIfTheDragStartsOnAButton) {
    ScrollView& scroll = AddScrollView(canvas, Placement::Middle({400, 300}), Direction::Down, 0);
    Button& first = AddButton(*scroll.content, Placement::Middle({0, 100}), Plain("First"));
    for (int i = 0; i < 9; ++i) {
        AddButton(*scroll.content, Placement::Middle({0, 100}), Plain("More"));
    }
    Slider& slider = AddSlider(*scroll.content, Placement::Middle({0, 100}), 0, 100, 50);
    const int& clicks = ClicksOn(first);
    Frame();
    // The list holds 11 controls, each 100 high: the first button, nine more and the slider. With
    // a view of 300, there are 1100 - 300 = 800 left to scroll.
    EXPECT_FLOAT_EQ(scroll.Range(), 800);

    // Without gliding, the offset after a drag follows from the distance of the drag alone and can
    // be compared with it.
    scroll.glides = false;
    const Vector2 start = MiddleOf(first);
    Drag(start, start + Vector2{0, 60});
    EXPECT_NEAR(scroll.Offset(), 60, 10) << "the movement before the drag threshold doesn't count";
    EXPECT_EQ(clicks, 0);

    // The slider is the last control and spans 1000 to 1100 in the list, so showing it takes the
    // whole range: 1100 - 300 = 800.
    scroll.Reveal(slider.Area());
    Frame();
    EXPECT_FLOAT_EQ(scroll.Offset(), 800);
    const Vector2 knob = MiddleOf(slider);
    // The knob starts in the middle, at 50. Moving it by 150 on a slider 400 wide adds at least
    // 150 / 400 * 100 = 37.5, which gives more than 80. The vertical part of 40 is there to tempt
    // the list to scroll.
    Drag(knob, knob + Vector2{150, 40});
    EXPECT_FLOAT_EQ(scroll.Offset(), 800) << "a drag on a slider doesn't scroll the list";
    EXPECT_GT(slider.Value(), 80);

    host.Input().MoveMouse(FromAbove(knob), {});
    host.Input().TurnWheel(1);
    // The wheel takes effect over several frames, and so does the return from beyond the end
    // below, so both get time to settle before the offset is checked.
    for (int i = 0; i < 100; ++i) {
        Frame();
    }
    EXPECT_LT(scroll.Offset(), 750);
    scroll.SetOffset(-100);
    for (int i = 0; i < 100; ++i) {
        Frame();
    }
    EXPECT_EQ(scroll.Offset(), 0) << "the list returns from beyond its end";
}

TEST_F(InterfaceTest, KeepsExactlyOneTabOfAGroupSelected) {
    Stack& tabs = AddStack(canvas, Placement::Middle({0, 50}), Direction::Right);
    tabs.Object().Add<ToggleGroup>();
    Toggle& first = AddTab(tabs, Placement::Middle({100, 50}), Plain("First"));
    Toggle& second = AddTab(tabs, Placement::Middle({100, 50}), Plain("Second"));
    std::vector<std::string> changes;
    first.OnChanged.Subscribe(lifetime, [&](bool isOn) { changes.push_back(isOn ? "first on" : "first off"); });
    second.OnChanged.Subscribe(lifetime, [&](bool isOn) { changes.push_back(isOn ? "second on" : "second off"); });
    first.SetOn(true);
    Frame();
    Tap(second);
    Tap(second);
    // The tab that is left reports its change before the new one does. The second tap on the
    // selected tab adds nothing: it neither switches the tab off nor reports it again.
    EXPECT_THAT(changes, ElementsAre("first on", "first off", "second on"));

    // The switch is a child of a page inside the tabs and thus one level deeper than the tabs
    // themselves. Neither side may switch the other off.
    Toggle& onPage = AddSwitch(AddRectangle(tabs, "Page", {}), Placement::Fill(), Plain("Music"));
    onPage.SetOn(true);
    EXPECT_TRUE(second.IsOn());
    first.SetOn(true);
    EXPECT_TRUE(onPage.IsOn()) << "switches on a page don't belong to the group of tabs";
}

TEST_F(InterfaceTest, TypesIntoAFieldOnlyWhileItHasTheFocus) {
    InputField& field = AddInputField(canvas, Placement::Middle({300, 50}), Plain("Name"));
    std::string submitted;
    // This handler empties the field on submission, while the next one records the text. The
    // recorded text must be the submitted one, so it can't depend on what the field contains by
    // then.
    field.OnSubmitted.Subscribe(lifetime, [&] { field.Set(""); });
    field.OnSubmitted.Subscribe(lifetime, [&](const std::string& text) { submitted = text; });
    field.maxLength = 5;
    Frame();
    Type("a");
    Frame();
    EXPECT_EQ(field.Get(), "") << "the field doesn't have the focus yet";

    InputField& filled = AddInputField(canvas, Placement::Middle({300, 50}, {0, -100}), Plain("Name"));
    filled.Set("Player");
    Frame();
    Frame();
    EXPECT_EQ(filled.shown->Area().placement.position.x, 0) << "existing text is visible from its start";

    Tap(field);
    EXPECT_TRUE(host.Input().IsTextExpected());
    // Starts with a letter that takes two bytes in UTF-8, so that deleting has to remove whole
    // characters.
    Type("Жаn");
    host.Input().SetKey(Key::W, true);
    // Advances without `BeginFrame()`, so that the state of the key is read in the very frame in
    // which the field had its chance to claim it.
    host.Advance(0.01);
    EXPECT_FALSE(host.Input().IsDown(Key::W)) << "typing must not move the player";
    host.Input().BeginFrame();
    // Keys and text are sent together before one frame and must be applied in the order in which
    // they came. Home and Delete remove the first letter, D goes in front, Right and Backspace
    // remove the letter after it, and "Dn" remains with the cursor behind D. Of "ean-Luc", only
    // "ean" fits into `maxLength` of 5, which gives "Deann".
    AddKeyPress(Key::Home);
    AddKeyPress(Key::Delete);
    Type("D");
    AddKeyPress(Key::Right);
    AddKeyPress(Key::Backspace);
    Type("ean-Luc");
    Frame();
    EXPECT_EQ(field.Get(), "Deann");
    AddKeyPress(Key::Enter);
    Frame();
    EXPECT_EQ(submitted, "Deann");
    EXPECT_EQ(host.Interface().Focused(), nullptr);

    AddKeyPress(Key::PadDown);
    Frame();
    AddKeyPress(Key::PadAccept);
    Frame();
    // The field is empty here, since the first handler cleared it on submission, so the result
    // comes from these buttons alone. They arrive within a single frame, and their order must be
    // kept.
    for (const Key key : {Key::PadRight, Key::PadUp, Key::PadRight, Key::PadDown, Key::PadRight, Key::PadWest}) {
        AddKeyPress(key);
    }
    Frame();
    EXPECT_EQ(field.Get(), "b9") << "a game pad selects characters with its direction buttons";

    // Submitting normally takes the focus away, but here a handler asks for it again. The request
    // must survive the end of the submission: "New" then replaces the selected "Old". If the focus
    // were lost, the field would still show "Old".
    field.OnSubmitted.Subscribe(lifetime, [&] {
        field.Set("Old");
        field.SelectAllForInput();
    });
    Tap(field);
    AddKeyPress(Key::Enter);
    Frame();
    Type("New");
    Frame();
    EXPECT_EQ(field.Get(), "New");
}

TEST_F(InterfaceTest, EditsTextSelectedWithControlAndA) {
    // Declared before the display and therefore destroyed after it, so it covers the display's
    // whole lifetime.
    const DriverLeaks ignored;
    const Display display(true); // for its clipboard
    InputField& field = AddInputField(canvas, Placement::Middle({300, 50}), Plain("Name"));
    Frame();
    Tap(field);
    // Control is released again before the frame is processed. A shortcut works only if the state
    // of Control is remembered with each key press rather than looked up later.
    const auto pressWithControl = [this](Key key) {
        host.Input().SetKey(Key::Control, true);
        AddKeyPress(key);
        host.Input().SetKey(Key::Control, false);
    };
    // Each row starts with "Anna" selected. Typing and deleting affect the whole selection, while
    // Left and Right drop it and leave the cursor at its start or end. The rows share the
    // clipboard, so their order matters: the row that types x and then pastes relies on "Anna"
    // having been copied or cut by the rows before it.
    const struct {
        std::function<void()> press;
        const char* text;
    } cases[] = {
        {[&] { Type("x"); }, "x"},
        {[&] { AddKeyPress(Key::Backspace); }, ""},
        {[&] { AddKeyPress(Key::Delete); }, ""},
        {[&] { AddKeyPress(Key::Left), Type("x"); }, "xAnna"},
        {[&] { AddKeyPress(Key::Right), Type("x"); }, "Annax"},
        {[&] { pressWithControl(Key::C), AddKeyPress(Key::Right), pressWithControl(Key::V); }, "AnnaAnna"},
        {[&] { pressWithControl(Key::X); }, ""},
        {[&] { Type("x"), pressWithControl(Key::V); }, "xAnna"},
        // Some keyboards type characters with Control and Alt.
        {[&] { host.Input().SetKey(Key::Alt, true), pressWithControl(Key::X), host.Input().SetKey(Key::Alt, false); },
         "Anna"},
    };
    for (const auto& row : cases) {
        field.Set("Anna");
        // Puts the cursor at the start first, so that the text is selected by Control and A and
        // not by chance through where the cursor was.
        AddKeyPress(Key::Home);
        pressWithControl(Key::A);
        row.press();
        Frame();
        EXPECT_EQ(field.Get(), row.text) << &row - cases;
    }
}

TEST_F(InterfaceTest, SelectsAnOptionFromADropDown) {
    DropDown& dropDown =
        AddDropDown(canvas, Placement::Middle({300, 50}), {Plain("Low"), Plain("Middle"), Plain("High")});
    // No option has the index -1, so the value shows whether a choice was reported at all.
    int chosen = -1;
    dropDown.OnChanged.Subscribe(lifetime, [&](int option) { chosen = option; });
    Frame();
    Tap(dropDown);
    ASSERT_TRUE(dropDown.IsOpen());
    // The opened list needs a layout before a tap can hit one of its options.
    Frame();
    // y grows upwards, so subtracting goes down from the closed control into the list, to the
    // second option.
    Tap(MiddleOf(dropDown) - Vector2{0, 2.6f * Style::ControlHeight});
    EXPECT_EQ(chosen, 1);
    EXPECT_EQ(dropDown.shown->Get(), "Middle");
    EXPECT_FALSE(dropDown.IsOpen());

    Tap(dropDown);
    Frame();
    Tap({5, 5});
    EXPECT_FALSE(dropDown.IsOpen()) << "a press outside the list closes it";
    EXPECT_EQ(chosen, 1);
}

TEST_F(InterfaceTest, AllowsControlsToDestroyThemselves) {
    Button& button = AddButton(canvas, Placement::Middle({200, 50}), Plain("Close"));
    button.OnClick.Subscribe(lifetime, [&] { button.Object().Destroy(); });
    Frame();
    // The first tap destroys the button, so its place must be stored beforehand. The second tap
    // then goes to a spot where no control may be found.
    const Vector2 place = MiddleOf(button);
    Tap(place);
    Tap(place);
    EXPECT_EQ(host.Interface().Find(place), nullptr);
}

namespace {

/// Simulates clicks at given times, at any frame rate.
class DoubleClickTest : public InterfaceTest {
protected:
    // The time is relative to the start of the `Play()` call that receives the click.
    struct Click {
        double second;
        Vector2 place;
    };

    // Runs frames for the given time and delivers each click in the first frame that isn't earlier
    // than it. `clicks` is a copy because its times are changed from relative to absolute. `now`
    // carries on between calls, so the clicks of consecutive calls keep their distance. The time
    // should extend well past the last click, since a click after the last frame isn't delivered.
    void Play(std::vector<Click> clicks, double seconds) {
        const double end = now + seconds;
        for (Click& click : clicks) {
            click.second += now;
        }
        for (; now < end; now += frameSeconds) {
            for (const Click& click : clicks) {
                // The range excludes its start and includes its end, so neighbouring frames don't
                // deliver a click twice. At 3 frames per second, clicks at 0 and 0.2 arrive in the
                // frames at 0 and 0.33, whereas clicks at 0.1 and 0.2 both arrive in the frame at
                // 0.33.
                if (click.second > now - frameSeconds && click.second <= now) {
                    host.Input().SetPointer(PointerChange::Kind::Down, {0, FromAbove(click.place)});
                    host.Input().SetPointer(PointerChange::Kind::Up, {0, FromAbove(click.place)});
                }
            }
            host.Advance(frameSeconds);
            host.Input().BeginFrame();
        }
    }

    // Tests change this between calls of `Play()` to simulate another frame rate or a single long
    // frame.
    double frameSeconds = 1.0 / 60;
    double now = 0;
};

constexpr double FrameRates[] = {144, 60, 20, 8, 3};

} // namespace

TEST_F(DoubleClickTest, CountsOnceUnlessTheButtonIsRepeatable) {
    Button& upgrade = AddButton(canvas, Placement::Middle({200, 50}), Plain("Upgrade"));
    Button& plus = AddButton(canvas, Placement::Middle({50, 50}, {0, 100}), "", "plus");
    plus.isRepeatable = true;
    // These references aren't const because the counters are reset through them for each frame
    // rate.
    int& upgrades = ClicksOn(upgrade);
    int& steps = ClicksOn(plus);
    Frame();
    for (const double framesPerSecond : FrameRates) {
        SCOPED_TRACE(framesPerSecond);
        frameSeconds = 1 / framesPerSecond;
        upgrades = steps = 0;
        Play({{0, MiddleOf(upgrade)}, {0.2, MiddleOf(upgrade) + Vector2{3, -2}}}, 2);
        EXPECT_EQ(upgrades, 1);
        const double seen = 2 * frameSeconds; // by then, the effect of the first click is visible
        // The pause grows with the length of a frame: at 144 frames per second the second click
        // follows after about 0.32 seconds, at 3 only after about 0.98. Both clicks add to the one
        // counted above, hence 3.
        Play({{0, MiddleOf(upgrade)}, {seen + 0.31, MiddleOf(upgrade)}}, 2);
        EXPECT_EQ(upgrades, 3) << "two separate clicks both count";
        // At 3 frames per second, the second and the third click arrive in the same frame, and a
        // repeatable button must still count both.
        Play({{0, MiddleOf(plus)}, {0.1, MiddleOf(plus)}, {0.2, MiddleOf(plus)}}, 2);
        EXPECT_EQ(steps, 3);
    }
}

// A button with a price needs a longer pause than an ordinary one: a second click after half a
// second is still ignored here, at any of the frame rates, while one after 1.5 seconds counts.
TEST_F(DoubleClickTest, SpendsMoneyOnlyOnceEvenIfItIsSlow) {
    constexpr double SlowestSeconds = 0.5; // longest time between the two clicks of a double click
    const PriceButton upgrade(canvas, Placement::Middle({200, 50}), Plain("Upgrade"));
    // Lies exactly over the price button and is added later, so it takes the first click. It then
    // hides itself, and the second click of the same double click lands on the price.
    Button& open = AddButton(canvas, Placement::Middle({200, 50}), Plain("Show upgrades"));
    open.OnClick.Subscribe(lifetime, [&] { open.Object().SetActive(false); });
    int& upgrades = ClicksOn(upgrade.button);
    Frame();
    const Vector2 place = MiddleOf(upgrade.button);
    for (const double framesPerSecond : FrameRates) {
        SCOPED_TRACE(framesPerSecond);
        frameSeconds = 1 / framesPerSecond;
        open.Object().SetActive(true);
        upgrades = 0;
        Frame();
        Play({{0, place}, {SlowestSeconds, place}}, 2);
        EXPECT_EQ(upgrades, 0) << "the price has only just appeared";
        Play({{0, place}, {SlowestSeconds, place}}, 2);
        EXPECT_EQ(upgrades, 1);
        Play({{0, place}, {1.5, place}}, 3);
        EXPECT_EQ(upgrades, 3) << "two separate clicks both count";
    }
}

TEST_F(DoubleClickTest, SpendsMoneyOnlyOnceEvenIfTheGameStuttersBetweenTheClicks) {
    const PriceButton upgrade(canvas, Placement::Middle({200, 50}), Plain("Upgrade"));
    int& upgrades = ClicksOn(upgrade.button);
    Frame();
    const Vector2 place = MiddleOf(upgrade.button);
    Play({{0, place}}, 0.2);
    // The long frame puts the second click about 0.2 + 0.8 = 1 second after the first by the
    // game's clock. That must not make it look like a separate click, because the player had no
    // chance to see the effect of the first one.
    frameSeconds = 0.8;
    Play({{0, place}}, 0.1); // a single frame
    EXPECT_EQ(upgrades, 1);
}

// The pop-up covers the switch but not the button 200 above. A second click on the place of the
// closed pop-up is ignored, while a click beside it counts at once, even 0.05 seconds later.
TEST_F(DoubleClickTest, ClosesAPopUpWithoutPressingTheControlBehindIt) {
    Toggle& below = AddSwitch(canvas, Placement::Middle({400, 50}), Plain("Reminders"));
    Button& beside = AddButton(canvas, Placement::Middle({200, 50}, {0, 200}), Plain("Play"));
    Button& popUp = AddTouchArea(canvas, Placement::Middle({400, 100}));
    Button& cancel = AddButton(popUp, Placement::Middle({200, 50}), Plain("Cancel"));
    cancel.OnClick.Subscribe(lifetime, [&] { popUp.Object().SetActive(false); });
    int& plays = ClicksOn(beside);
    for (const double framesPerSecond : FrameRates) {
        SCOPED_TRACE(framesPerSecond);
        frameSeconds = 1 / framesPerSecond;
        popUp.Object().SetActive(true);
        below.SetOn(true);
        plays = 0;
        Frame();
        const Vector2 place = MiddleOf(cancel);
        Play({{0, place}, {0.5, place}}, 2);
        EXPECT_FALSE(popUp.Object().IsActive());
        EXPECT_TRUE(below.IsOn());
        // The switch starts on, and three quick clicks turn it off, on and off again. If one of
        // them were ignored, it would end up on.
        Play({{0, place}, {0.1, place}, {0.2, place}}, 2);
        EXPECT_FALSE(below.IsOn()) << "a switch reacts to every click";

        popUp.Object().SetActive(true);
        Frame();
        Play({{0, place}, {0.05, MiddleOf(beside)}}, 2);
        EXPECT_EQ(plays, 1) << "the pop-up didn't cover this button";
    }
}

// The second press comes right after a tap at the same place. Even if it can't count as a click,
// it must still be able to drag the list.
TEST_F(DoubleClickTest, ScrollsAListIfTheSecondPressIsADrag) {
    ScrollView& list = AddScrollView(canvas, Placement::Middle({400, 200}), Direction::Down, 0);
    for (int i = 0; i < 9; ++i) {
        AddButton(*list.content, Placement::Middle({0, 100}), Plain("Item"));
    }
    Frame();
    Touch(PointerChange::Kind::Down, MiddleOf(list));
    Touch(PointerChange::Kind::Up, MiddleOf(list));
    Drag(MiddleOf(list), MiddleOf(list) + Vector2{0, 90});
    EXPECT_GT(list.Offset(), 50);
}

TEST_F(InterfaceTest, CountsAQuickDoublePressOfAKeyOnce) {
    Button& upgrade = AddButton(canvas, Placement::Middle({200, 50}), Plain("Upgrade"));
    const int& upgrades = ClicksOn(upgrade);
    const auto wait = [&](double seconds) {
        for (double passed = 0; passed < seconds; passed += 1.0 / 60) {
            Frame();
        }
    };
    Frame();
    AddKeyPress(Key::PadDown); // only shows the selection
    // The presses come at 0, 0.1 and 0.6 seconds. The second is too close to the first and is
    // ignored; the third follows 0.5 seconds later and counts, which gives 2.
    for (const double pause : {0.1, 0.5, 0.5}) {
        AddKeyPress(Key::PadAccept);
        wait(pause);
    }
    EXPECT_EQ(upgrades, 2);
}

TEST_F(InterfaceTest, PressesOnlyReachableControlsWithKeys) {
    Button& play = AddButton(canvas, Placement::Middle({200, 50}, {0, 100}), Plain("Play"));
    Slider& volume = AddSlider(canvas, Placement::Middle({200, 50}), 0, 100, 50);
    Button& back = AddButton(canvas, Placement::Middle({200, 50}, {300, 0}), Plain("Back"));
    back.isBackButton = true;
    const int& plays = ClicksOn(play);
    const int& backs = ClicksOn(back);
    // Waits after each key, since a press that follows another too quickly may be ignored.
    const auto strike = [&](std::initializer_list<Key> keys) {
        for (const Key key : keys) {
            AddKeyPress(key);
            Wait();
        }
    };
    Frame();
    strike({Key::Escape});
    EXPECT_EQ(backs, 1);
    strike({Key::Enter});
    EXPECT_EQ(plays, 0) << "the first press only shows the selection";
    // The first key presses Play, Down moves to the slider, and Right raises its value by 5, a
    // twentieth of its range.
    strike({Key::PadAccept, Key::Down, Key::Right});
    EXPECT_EQ(plays, 1);
    EXPECT_FLOAT_EQ(volume.Value(), 55);
    strike({Key::Up, Key::Enter});
    EXPECT_EQ(plays, 2);

    // Covers the whole canvas, but can't be selected itself, so the button on it is the only one
    // that keys can reach. Even Escape must not reach the covered back button: the sum of `plays`
    // and `backs` stays at 2 + 1.
    Button& veil = AddTouchArea(canvas, Placement::Fill());
    veil.isSelectable = false;
    Button& yes = AddButton(veil, Placement::Middle({100, 50}), Plain("Yes"));
    const int& answers = ClicksOn(yes);
    Frame();
    Frame();
    strike({Key::Up, Key::Enter, Key::Escape});
    EXPECT_EQ(answers, 1) << "the other buttons are covered";
    EXPECT_EQ(plays + backs, 3);
    veil.Object().SetActive(false);
    Frame();
    Frame();
    strike({Key::Enter});
    EXPECT_EQ(plays, 3) << "the selection returns to the previously selected button";

    play.isDefaultButton = true;
    host.Input().MoveMouse({}, {1, 0});
    strike({Key::Enter});
    EXPECT_EQ(plays, 4) << "moving the mouse clears the selection, so Enter presses the default button";

    host.Input().CaptureMouse(true);
    // Without `BeginFrame()`, the press is still visible to the check below.
    AddKeyPress(Key::Enter);
    host.Advance(0.01);
    EXPECT_TRUE(host.Input().WasPressed(Key::Enter)) << "the game receives all keys while it has captured the mouse";
}

TEST_F(InterfaceTest, MovesThePadSelectionIntoAWindowThatOpens) {
    Button& plus = AddButton(canvas, Placement::Middle({50, 50}, {0, 300}), "", "plus");
    plus.isSelectedLast = true;
    // The window doesn't cover the top of the screen, so `plus` stays visible.
    Rectangle& window = AddRectangle(canvas, "Window", Placement::Inside(0, 100, 0, 0));
    Tabs& tabs = AddTabs(window, Placement::Top(50));
    tabs.Add(Plain("Keys"));
    tabs.Add(Plain("Crates"));
    Button& buy = AddButton(window, Placement::Middle({200, 50}), Plain("Buy"), {}, ButtonKind::Main);
    Button& back = AddButton(window, Placement::Middle({200, 50}, {0, -200}), Plain("Back"));
    back.isBackButton = true;
    window.Object().SetActive(false);
    // The window opens with its controls blocked, as during a fade. `Enter()` must remember the
    // wish to move the selection until they react, because `strike` unblocks them only after the
    // frame of the key press.
    plus.OnClick.Subscribe(lifetime, [&] {
        window.Object().SetActive(true);
        window.blocksPointers = true;
        host.Interface().Enter(window);
    });
    back.OnClick.Subscribe(lifetime, [&] { window.Object().SetActive(false); });
    const int& opened = ClicksOn(plus);
    const int& bought = ClicksOn(buy);
    const auto strike = [&](Key key) {
        AddKeyPress(key);
        Frame();
        window.blocksPointers = false; // the window has finished fading in, so its controls react
        host.Interface().LayOut();
        Wait();
    };
    Frame();
    strike(Key::PadDown);
    // The first of these presses opens the window, the second must already hit Buy and not the
    // tabs, Back or `plus`.
    strike(Key::PadAccept);
    strike(Key::PadAccept);
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(bought, 1);
    strike(Key::PadMenu);
    EXPECT_EQ(bought, 2) << "the menu button presses the default button, whatever is selected";
    strike(Key::PadRightShoulder);
    EXPECT_EQ(tabs.Selected(), 1);
    strike(Key::PadBack);
    strike(Key::PadAccept);
    EXPECT_EQ(opened, 2) << "the selection returns to the button that opened the window";
}

TEST_F(InterfaceTest, KeepsThePadSelectionNearAClaimedReward) {
    Button& play = AddButton(canvas, Placement::Middle({200, 50}, {-400, -300}), Plain("Play"));
    play.isDefaultButton = true;
    play.isSelectedLast = true;
    Rectangle& quests = AddRectangle(canvas, "Quests", Placement::Middle({200, 300}, {400, 0}));
    std::vector<Button*> rewards;
    for (const float above : {100, 0, -100}) {
        rewards.push_back(&AddButton(quests, Placement::Middle({200, 50}, {0, above}), Plain("Claim")));
        // Copies the pointer into the handler. Reading `rewards.back()` at the time of the click
        // would always give the last button.
        rewards.back()->OnClick.Subscribe(lifetime, [last = rewards.back()] { last->Object().SetActive(false); });
    }
    // Makes the selection start at the middle reward rather than at the first one or the default
    // button.
    rewards[1]->isChosen = true;
    Frame();
    std::vector<const PointerTarget*> pressed;
    host.Interface().OnPress.Subscribe(lifetime, [&](const PointerTarget& target) { pressed.push_back(&target); });
    AddKeyPress(Key::PadDown); // only shows the selection
    Frame();
    for (int i = 0; i < 3; ++i) {
        AddKeyPress(Key::PadAccept);
        // Half a second at 60 frames per second, enough for the next press not to be taken for a
        // repetition of the last.
        for (int frame = 0; frame < 30; ++frame) {
            Frame();
        }
    }
    ASSERT_EQ(pressed.size(), 3u);
    EXPECT_EQ(pressed[0], rewards[1]);
    // The other two rewards are equally far from the middle one, so either may come next.
    EXPECT_THAT((std::vector{pressed[1], pressed[2]}), testing::UnorderedElementsAre(rewards[0], rewards[2]))
        << "the selection must not move to the Play button";
}

TEST_F(InterfaceTest, ScrollsToControlsSelectedWithKeys) {
    ScrollView& scroll = AddScrollView(canvas, Placement::Middle({400, 200}), Direction::Down, 0);
    for (int i = 0; i < 8; ++i) {
        AddButton(*scroll.content, Placement::Middle({0, 100}), Plain("Item"));
    }
    Frame();
    for (int i = 0; i < 8; ++i) {
        AddKeyPress(Key::Down);
        Frame();
    }
    // The first key shows the selection on the first item, and the other seven move it to the
    // last. Its end is at 8 * 100 = 800, so a view of 200 must scroll by 600.
    EXPECT_FLOAT_EQ(scroll.Offset(), 600);
}

TEST_F(InterfaceTest, MovesTheSelectionToTheCurrentCardOfACarousel) {
    Carousel& row = AddCarousel(canvas, Placement::Middle({600, 200}));
    std::vector<const int*> clicks;
    for (int i = 0; i < 20; ++i) {
        Rectangle& place = AddRectangle(*row.content, "Place", Placement::Middle({150, 0}));
        clicks.push_back(&ClicksOn(AddButton(place, Placement::Fill(), Plain("Card"))));
    }
    Frame();
    // Scrolls without touching the selection. The first key afterwards must show the selection at
    // the current card, not at the first card of the row.
    row.JumpTo(10);
    Frame();
    for (const Key key : {Key::PadDown, Key::PadAccept}) {
        AddKeyPress(key);
        Frame();
    }
    EXPECT_EQ(*clicks[10], 1);
}

// Uses a page that scrolls down and holds four rows of six cards, each of which scrolls sideways.
// The last card contains a smaller button of its own.
TEST_F(InterfaceTest, MovesTheSelectionAcrossRowsAndIntoCards) {
    ScrollView& page = AddScrollView(canvas, Placement::Middle({400, 200}), Direction::Down, 0);
    std::vector<ScrollView*> rows;
    std::vector<Button*> cards;
    for (int i = 0; i < 24; ++i) {
        if (i % 6 == 0) {
            rows.push_back(&AddScrollView(*page.content, Placement::Middle({0, 150}), Direction::Right, 0));
        }
        cards.push_back(&AddButton(*rows.back()->content, Placement::Middle({150, 0}), Plain("Card")));
    }
    Button& info = AddButton(*cards[23], Placement::Middle({40, 40}), "", "info");
    const int& clicks = ClicksOn(info);
    const int& cardClicks = ClicksOn(*cards[23]);
    const auto strike = [&](Key key, int times) {
        for (int i = 0; i < times; ++i) {
            AddKeyPress(key);
            Wait();
        }
    };
    // Card 12 is in the third row, which spans 300 to 450 on the page. A view of 200 must scroll
    // by about 250 to show it down to its end.
    page.Reveal(cards[12]->Area());
    EXPECT_NEAR(page.Offset(), 240, 10) << "Reveal() works even before the first frame";
    page.SetOffset(0);
    Frame();
    // The first press shows the selection in the first row and the other three move it to the
    // fourth. Five steps to the right then reach the sixth card there, which is `cards[23]`. Down
    // enters the button inside the card, and Up returns to the card.
    strike(Key::Down, 4);
    strike(Key::Right, 5);
    strike(Key::Enter, 1);
    EXPECT_EQ(cardClicks, 1);
    strike(Key::Down, 1);
    strike(Key::Enter, 1);
    EXPECT_EQ(clicks, 1);
    strike(Key::Up, 1);
    strike(Key::Enter, 1);
    EXPECT_EQ(cardClicks, 2);

    for (Button* card : cards) {
        // `cards[23]` is itself among the cards to destroy, but it is the last element, so it is
        // compared for the last time just before it goes.
        if (card->Object().Parent() == cards[23]->Object().Parent()) {
            card->Object().Destroy();
        }
    }
    const int* rebuilt = nullptr;
    for (int i = 0; i < 6; ++i) {
        // After the loop, this is the counter of the sixth new card, in the same place as the
        // selected card that was destroyed.
        rebuilt = &ClicksOn(AddButton(*rows[3]->content, Placement::Middle({150, 0}), Plain("Card")));
    }
    Frame();
    Frame();
    strike(Key::Enter, 1);
    EXPECT_EQ(*rebuilt, 1) << "the selection stays in a list that has been rebuilt";

    page.SetOffset(0);
    Frame();
    host.Input().MoveMouse(FromAbove(MiddleOf(*rows[0])), {1, 0});
    Frame();
    host.Input().TurnWheel(-1);
    for (int i = 0; i < 60; ++i) {
        Frame();
    }
    EXPECT_GT(page.Offset(), 50) << "the wheel scrolls the page, even over a row";
}

TEST_F(InterfaceTest, FitsLongTextIntoItsRectangle) {
    const std::string longWords = "A caption that takes a good third more room in many a language of this world";
    Button& button = AddButton(canvas, Placement::Middle({240, 50}), Plain(longWords), "settings");
    Stack& row = AddStack(canvas, Placement::At({0, 1}, {300, 0}), Direction::Right, 10);
    Rectangle& area = row.Object().Get<Rectangle>();
    area.fitsContentWidth = false;
    area.fitsContentHeight = true;
    AddImage(row, Placement::Middle({40, 40}), Sprite::Symbol("info"));
    const Text& words = AddLabel(row, Plain(longWords), {.wraps = true});
    Frame();
    // Allows a tenth of a unit for rounding, so that text that exactly fills its rectangle doesn't
    // fail.
    const auto isInside = [](const Rectangle& inner, const Rectangle& outer) {
        return OnScreen(outer).Expanded(0.1f).Contains(OnScreen(inner));
    };
    EXPECT_TRUE(isInside(button.Object().FindInChildren<Text>()->Area(), button.Area()));
    EXPECT_TRUE(isInside(words.Area(), area));
    // The picture beside the text is only 40 high, so the row can't reach this height without
    // several lines of text.
    EXPECT_GT(area.Size().y, 60) << "the text has wrapped";

    Button& icon = AddButton(canvas, Placement::Middle({50, 50}), "", "close");
    // The button was made with an empty caption, so the new caption must show up as a text in it
    // all the same.
    SetCaption(icon, "Close");
    EXPECT_EQ(icon.Object().FindInChildren<Text>()->Get(), "Close");
}

TEST_F(InterfaceTest, HidesTheWorldBehindAnOpaquePage) {
    Rectangle& page = AddRectangle(canvas, "Page", Placement::Fill());
    AddBackdrop(page);
    Frame();
    EXPECT_TRUE(host.Interface().HidesWorld());
    page.alpha = 0.5f;
    Frame();
    EXPECT_FALSE(host.Interface().HidesWorld()) << "the page is still fading in";
}

TEST_F(InterfaceTest, AllowsViewsToAddChildrenWhileBeingConstructed) {
    struct View : Component {
        // Runs while the view is still being constructed, before `Add()` has returned it. The
        // component must therefore already know its object at this point, or the text would have
        // no parent.
        Text& title = AddText(*this, Placement::Fill(), Plain("Title"));
    };
    SceneObject& object = AddRectangle(canvas, "View", {}).Object();
    EXPECT_EQ(object.Add<View>().title.Object().Parent(), &object);
}

TEST_F(InterfaceTest, SelectsThePressedOptionOfAChoice) {
    Choice& choice = AddChoice(canvas, Placement::Middle({300, 50}), {Plain("Low"), Plain("Middle"), Plain("High")}, 1);
    std::vector<int> chosen;
    choice.OnChanged.Subscribe(lifetime, [&](int option) { chosen.push_back(option); });
    Frame();
    // Each of the three options takes 100 of the width of 300, so this is the middle of the last
    // one. The second tap hits the option that is already chosen and must not report a change.
    Tap(MiddleOf(choice) + Vector2{100, 0});
    Tap(MiddleOf(choice) + Vector2{100, 0});
    for (const Key key : {Key::Enter, Key::Left, Key::Enter}) { // the first press only selects the control
        AddKeyPress(key);
        Frame();
    }
    // The tap reports 2, Left goes back to 1, and the second Enter steps forward to 2.
    EXPECT_THAT(chosen, ElementsAre(2, 1, 2));
    choice.captions.clear();
    AddKeyPress(Key::Enter);
    Frame();
    EXPECT_EQ(choice.Selected(), 0) << "must not fail without options";
}
