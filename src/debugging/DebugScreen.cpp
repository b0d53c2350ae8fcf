/*
 * Draws a menu of two text columns and acts on the arrow keys. Update reads the keys first, so a
 * press takes effect in the same frame, then runs the enabled gizmos and writes both columns anew.
 * _line is one index over three groups in a row: the player, the gizmos, the panels. ReadKeys,
 * Change and Write must agree on that order. While the screen is hidden, gizmos aren't drawn and
 * the arrow keys do nothing.
 */
#include "debugging/DebugScreen.h"

#include "platform/ui/Build.h"

namespace debugging {

using platform::Key;

namespace {

constexpr float TitleWidth = 240;
constexpr float ContentWidth = 260;

const char* StateOf(const IDebugGizmo& gizmo) {
    return !gizmo.Enabled ? "off" : gizmo.DrawAllPlayers ? "all" : "selected";
}

/// Off, for the selected player, for all.
void Turn(IDebugGizmo& gizmo, int32_t step) {
    constexpr int32_t States = 3;
    const int32_t state = !gizmo.Enabled ? 0 : gizmo.DrawAllPlayers ? 2 : 1;
    // States is added so that a step of -1 stays in range: from off, (0 + 3 - 1) % 3 = 2, which is
    // all players.
    const int32_t next = (state + States + step) % States;
    gizmo.Enabled = next > 0;
    gizmo.DrawAllPlayers = next == 2;
}

} // namespace

DebugScreen::DebugScreen(platform::Host& host, core::EntitiesContext& entities, DebugPlayersController& players,
                         const core::List<IDebugGizmo>& gizmos, const core::List<ADebugPanel>& panels)
    : _input(host.Input()), _entities(entities), _players(players), _gizmos(gizmos), _panels(panels) {
    using platform::Placement;
    constexpr float Top = 90;
    constexpr float Height = 560;
    constexpr int Foremost = 100;
    platform::Rectangle& canvas = platform::AddCanvas(host.Tree(), host.Interface(), Foremost);
    _view = canvas.Object();
    const auto column = [&](float x, float width) {
        platform::Text& text = platform::AddText(canvas, Placement::At({0, 1}, {width, Height}, {x, -Top}), "",
                                                 platform::Marked(platform::TextOf(platform::Style::Small)));
        text.vertically = platform::Align::Start;
        text.Area().hasShadow = true;
        return &text;
    };
    _titles = column(platform::Style::Gap, TitleWidth);
    _contents = column(platform::Style::Gap + TitleWidth, ContentWidth);
}

void DebugScreen::Dispose() {
    if (_view) {
        _view->SetActive(false);
        _view->Destroy();
    }
}

void DebugScreen::Update(float) {
    ReadKeys();
    _view->SetActive(_isShown);
    if (!_isShown) {
        return;
    }
    for (IDebugGizmo& gizmo : _gizmos) {
        if (gizmo.Enabled) {
            gizmo.OnGizmo();
        }
    }
    Write();
}

void DebugScreen::ReadKeys() {
    _isShown ^= _input.WasPressed(Key::F3);
    if (!_isShown) {
        return;
    }
    const size_t lines = 1 + _gizmos.Count() + _panels.Count();
    const auto pressed = [this](Key key) { return static_cast<int32_t>(_input.WasPressed(key)); };
    // Adding lines before subtracting lets Up wrap from the first line to the last: with 6 lines,
    // (0 + 6 + 0 - 1) % 6 = 5. The player's line makes lines at least 1, so the modulo is defined.
    _line = (_line + lines + static_cast<size_t>(pressed(Key::Down)) - static_cast<size_t>(pressed(Key::Up))) % lines;
    if (const int32_t step = pressed(Key::Right) - pressed(Key::Left); step != 0) {
        Change(step);
    }
}

void DebugScreen::Change(int32_t step) {
    if (_line == 0) {
        SelectNext(step);
    } else if (_line <= _gizmos.Count()) {
        Turn(_gizmos[_line - 1], step);
    } else {
        ADebugPanel& panel = _panels[_line - 1 - _gizmos.Count()];
        panel.IsOpen = !panel.IsOpen;
    }
}

void DebugScreen::SelectNext(int32_t step) {
    // The null id comes first, so that nobody is one of the choices and the list isn't empty.
    std::vector<core::EntityId> players{core::EntityId::Null};
    for (const players::Player& player : _entities.Values<players::Player>()) {
        players.push_back(player.EntityId);
    }
    const auto found = std::ranges::find(players, _players.GetSelectedPlayer());
    // A selected player who is gone counts as nobody, so the next step starts from the null id.
    const auto index = found == players.end() ? 0 : found - players.begin();
    const auto count = std::ssize(players);
    _players.SelectPlayer(players[static_cast<size_t>((index + count + step) % count)]);
}

void DebugScreen::Write() {
    std::string titles;
    std::string contents;
    size_t line = 0;
    // Both strings get a line break for each row, which keeps titles level with contents.
    const auto add = [&](const std::string& title, const std::string& content) {
        titles += title + "\n";
        contents += content + "\n";
    };
    const auto addChoice = [&](const std::string& title, const std::string& content) {
        // Counts the lines that can be chosen; the rows of open panels go through add and don't
        // count.
        const bool isChosen = line++ == _line;
        add(isChosen ? "<color=#FFB529>" + title + "</color>" : title, isChosen ? "< " + content + " >" : content);
    };
    const auto* selected = _entities.TryGet<players::Profile>(_players.GetSelectedPlayer());
    addChoice("Player", selected ? selected->Nickname : "nobody");
    for (const IDebugGizmo& gizmo : _gizmos) {
        addChoice(gizmo.Name(), StateOf(gizmo));
    }
    for (const ADebugPanel& panel : _panels) {
        addChoice(panel.Name(), panel.IsOpen ? "open" : "closed");
    }
    for (const ADebugPanel& panel : _panels) {
        if (panel.IsOpen) {
            add("", "");
            add(panel.Title(), "");
            for (const DebugRow& row : panel.Rows()) {
                add(row.Title, row.Content);
            }
        }
    }
    _titles->Set(core::Plain(titles));
    _contents->Set(core::Plain(contents));
}

} // namespace debugging
