#include "menu/MainWindow.h"

#include "match/GameModeHelper.h"
#include "menu/MessagePopUp.h"
#include "shell/scenes/ModeTexts.h"

namespace menu {

using namespace platform;

namespace {

constexpr float SideWidth = 460;
constexpr float Margin = 40;
constexpr float NameHeight = 90;
constexpr float PlayHeight = 76;
constexpr float CardHeight = 66;

/// The face of a card; the chosen one's has a bright edge.
SceneObject& AddCardFace(Parent card, bool isChosen) {
    Rectangle& face = AddRectangle(card, isChosen ? "Chosen" : "Face", Placement::Fill());
    face.Object().Add<Plate>(isChosen ? Style::Raised : Style::Faded(Style::Raised, 0.35f),
                             isChosen ? Style::Accent : Style::Edge);
    if (isChosen) {
        AddImage(face, Placement::Left(5, 12, 0), Sprite::Round(2), Style::Accent);
    }
    return face.Object();
}

} // namespace

platform::DragHandlerComponent& MainWindowView::AddDragArea(Rectangle& window) {
    Rectangle& area = AddRectangle(window, "Drag area", Placement::Fill());
    area.isTouchable = true;
    return area.Object().Add<platform::DragHandlerComponent>();
}

Rectangle& MainWindowView::AddSide(Rectangle& window) {
    Rectangle& panel = AddImage(window, Placement{{0, 0}, {0, 1}, {0, 0}, {}, {SideWidth, -TopPanelNeonView::Height}},
                                Sprite::Plain(), Style::Panel)
                           .Area();
    panel.isTouchable = true;
    AddImage(panel, Placement::Right(1), Sprite::Plain(), Style::Edge);
    Rectangle& side = AddRectangle(panel, "Side", Placement::Fill(Margin));
    Text& name = AddText(side, Placement::Top(NameHeight), Plain("FRACAS"), TextOf(Style::Display));
    name.vertically = Align::Start;
    AddImage(side, Placement::At({0, 1}, {72, 5}, {3, -NameHeight}), Sprite::Round(2), Style::Accent);
    return side;
}

Button& MainWindowView::AddPlay(Rectangle& side) {
    const float above = Style::ControlHeight + Style::Gap;
    Button& play = AddButton(side, Placement::Bottom(PlayHeight, 0, above), "", "", ButtonKind::Main);
    AddText(play, Placement::Fill(), "Windows/Main.Play", TextOf(Style::Heading, Align::Middle), Style::DarkInk);
    return play;
}

Stack& MainWindowView::AddModes(Rectangle& side) {
    Stack& modes = AddStack(side, Placement::Top(0, 0, NameHeight + 20), Direction::Down, 9);
    modes.Object().Add<ToggleGroup>();
    return modes;
}

Toggle& MainWindowView::AddMode(std::string_view icon, const Words& name, const Words& goal) {
    Rectangle& card = AddRectangle(modes, name.Key(), Placement::Middle({0, CardHeight}));
    card.isTouchable = true;
    Toggle& toggle = card.Object().Add<Toggle>();
    toggle.whenOff = AddCardFace(card, false);
    toggle.whenOn = AddCardFace(card, true);
    AddImage(card, Placement::At({0, 0.5f}, {42, 42}, {22, 0}), Sprite::Symbol(icon), Style::Ink);
    AddText(card, Placement::Inside(82, 8, 12, 32), name, {.font = &Font::Bold(), .size = Style::Body});
    AddText(card, Placement::Inside(82, 35, 12, 8), goal, {.size = Style::Small}, Style::FaintInk);
    return toggle;
}

MainWindowPresenter::MainWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                         Host& host, core::IGameModeSwitcher& switcher,
                                         core::IGameModeSettingsStorage& choice, platform::IDragTarget* model)
    : Extends(canvas, top, tools,
              {.name = "main",
               .top = ETopPanelState::SettingsButton | ETopPanelState::ShopButton | ETopPanelState::PlayerProgress}),
      _host(host),
      _switcher(switcher),
      _choice(choice) {
    if (model) {
        view.turning.Init(*model);
    }
    for (const shell::ModeText& mode : shell::ModeTexts()) {
        _modes.push_back(&view.AddMode(mode.icon, mode.name, mode.goal));
    }
}

void MainWindowPresenter::Subscribe() {
    Extends::Subscribe();
    if (!shell::TextOf(_choice.SelectedGameMode())) { // what was stored can't be played from here
        Choose(shell::ModeTexts().front().mode);
    }
    for (size_t i = 0; i < _modes.size(); ++i) {
        const shell::ModeText& mode = shell::ModeTexts()[i];
        _modes[i]->SetOn(mode.mode == _choice.SelectedGameMode());
        _modes[i]->OnChanged.Subscribe(subscribed, [this, &mode](bool isChosen) {
            if (isChosen) {
                Choose(mode.mode);
            }
        });
    }
    OnPress(view.play, "battle", [this] { _switcher.SwitchForLocalRandomScene(_choice.SelectedGameMode()); });
    view.quit.OnClick.Subscribe(subscribed, [this] { AskToQuit(); });
}

void MainWindowPresenter::Choose(core::EGameMode mode) {
    _choice.SetGameMode(mode, match::GameModeHelper::GetFirstSubMode(mode), 0);
}

void MainWindowPresenter::AskToQuit() {
    tools.Windows().Window<IMessagePopUpWindowPresenter, MessageRequest>().Open(
        {.Caption = "Windows/Quit",
         .Message = "Windows/Quit.Message",
         .CancelLabel = "Windows/Quit.Stay",
         .ActionLabel = "Windows/Quit.Leave",
         .Callback = [this](EMessageBoxRequestState answer) {
             if (answer == EMessageBoxRequestState::Accepted) {
                 _host.Quit();
             }
         }});
}

} // namespace menu
