/*
 * Draws faults for data files from numbered seeds and sorts the outcomes by verdict. Run lists the
 * files, and for each seed a Changer picks a file and edits its text in memory. A forked child
 * writes that text into a folder of links, points the data folder there and prints what Play
 * returns. The parent waits for each child before it starts the next, because all of them use the
 * same folder, and it adds a verdict itself only if a signal ended the child. Seed, file list and
 * mode order together decide a run, so one seed can be repeated alone.
 */
#include "app/WindowSamples.h"
#include "app/game/DataCheck.h"
#include "core/config/DataFolder.h"
#include "core/logging/EngineLogger.h"
#include "core/random/RandomProvider.h"
#include "core/text/CommandLine.h"
#include "game/modes/GameModeEvents.h"
#include "menu/MainWindow.h"
#include "players/registry/Players.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/WeaponSignals.h"

#include <fmt/format.h>

#include <fstream>
#include <iostream>
#include <random>
#include <set>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

// Changes one random value in the game's data or removes a field, starts the game with it, opens all windows and plays
// part of a match. Repeats this with other values, each time in a process of its own, and prints the results: the match
// was played, it was played but there were no attacks or no hits, the game reported the mistake, or it failed without
// explaining why.

namespace {

using namespace app;
namespace fs = std::filesystem;

// With a count of 0 the loop in Run does nothing, and an empty part matches all file names.
struct Arguments {
    int32_t count = 0;
    int32_t first = 1;
    // Compared with the path inside the data folder, so the name of a subfolder fits too.
    std::string part;
};

struct Change {
    std::string file; // path relative to data/
    // The whole file, first as read, then with the change made in place by Replace.
    std::string content;
    std::string text; // what was changed
};

// Binary mode keeps each byte as it is. A file that can't be opened gives an empty string, not an
// error.
std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

class Changer {
public:
    Changer(const std::vector<std::string>& files, uint32_t seed) : _files(files), _random(seed) {}

    // Tries until a change succeeds. Each attempt draws a file again and reads it afresh, so
    // nothing is left of a rejected one, and all draws come from the same generator, so the seed
    // alone decides the result for a given list of files.
    Change Next() {
        for (;;) {
            Change change{.file = _files[Below(_files.size())]};
            change.content = ReadFile(core::DataPath(change.file));
            if (change.file.ends_with(".json") ? ChangeValue(change) : ChangeLetter(change)) {
                return change;
            }
        }
    }

private:
    struct Piece {
        size_t begin;
        size_t end;
    };

    // Returns 0 to count - 1, so count must not be 0. Below(4) > 0 is true about three times in
    // four.
    size_t Below(size_t count) { return _random() % count; }
    template <class T>
    const T& OneOf(const std::vector<T>& list) {
        return list[Below(list.size())];
    }

    /// Returns the positions of all names and values, including whole objects and lists, which begin with a bracket.
    static std::vector<Piece> PiecesOf(const std::string& text) {
        // Expects well-formed JSON, in which quotes and brackets pair up. A bracket's piece is
        // added when it closes, so inner pieces come before the outer one: {"a": [1, 2]} gives
        // "a", 1, 2, [1, 2] and then the whole text. Remove has to allow for this order.
        std::vector<Piece> pieces;
        std::vector<size_t> open;
        for (size_t i = 0; i < text.size(); ++i) {
            const size_t begin = i;
            if (text[i] == '"') {
                while (text[++i] != '"') {
                    // Skips the character after a backslash, so that \" doesn't end the string.
                    i += text[i] == '\\';
                }
                pieces.push_back({begin, i + 1});
            } else if (std::isalnum(text[i]) || text[i] == '-') {
                // Takes in numbers such as -1.5e+3 as well as true, false and null.
                while (std::isalnum(text[i + 1]) || std::string("+-.").find(text[i + 1]) != std::string::npos) {
                    ++i;
                }
                pieces.push_back({begin, i + 1});
            } else if (text[i] == '{' || text[i] == '[') {
                open.push_back(i);
            } else if (text[i] == '}' || text[i] == ']') {
                pieces.push_back({open.back(), i + 1});
                open.pop_back();
            }
        }
        return pieces;
    }

    bool ChangeValue(Change& change) {
        const std::vector<Piece> pieces = PiecesOf(change.content);
        Piece piece = OneOf(pieces);
        // Only a name has a colon directly behind it. A string used as a value is followed by
        // something else.
        const auto isName = [&] { return change.content.substr(piece.end, 1) == ":"; };
        if (isName() && Below(4) > 0) { // mostly skips names, because values matter more
            return false;
        }
        // About 3 in 16 of the names drawn lead to a removed field. A further 1 in 16 go on below,
        // where the name itself is changed like any other string.
        if (isName() && Below(4) > 0) {
            return Remove(change, piece, pieces);
        }
        const std::string old = change.content.substr(piece.begin, piece.end - piece.begin);
        std::string value = Other(old, change.content, pieces);
        // Other returns the old text if it has nothing to offer, and a piece at position 0 is the
        // whole document. Both count as failed, so that Next draws again.
        if (value == old || piece.begin == 0) {
            return false;
        }
        return Replace(change, piece, old, value);
    }

    /// Removes a field: its name, its value and an adjacent comma.
    static bool Remove(Change& change, Piece name, const std::vector<Piece>& pieces) {
        // The name ends at its colon, so the field's value begins beyond that position.
        const auto isAfter = [&](const Piece& piece) { return piece.begin > name.end; };
        Piece field = name;
        // Looks for the nearest beginning after the name, not the next list entry: for "a": {"b":
        // 1} the list has "b" and 1 before the object that belongs to "a".
        for (const Piece& piece : pieces) {
            if (isAfter(piece) && (!isAfter(field) || piece.begin < field.begin)) {
                field = piece;
            }
        }
        field.begin = name.begin;
        // In {"a": 1, "b": 2}, removing "a" takes the comma behind it and leaves { "b": 2}.
        // Removing "b" finds a bracket behind it, so it takes the comma before it and leaves {"a":
        // 1}. An only field has neither.
        if (change.content[field.end] == ',') {
            ++field.end;
        } else if (const size_t comma = change.content.find_last_not_of(" \n", field.begin - 1);
                   change.content[comma] == ',') {
            field.begin = comma;
        }
        return Replace(change, field, change.content.substr(field.begin, field.end - field.begin), "");
    }

    std::string Other(const std::string& old, const std::string& content, const std::vector<Piece>& pieces) {
        if (old == "true" || old == "false") {
            return old == "true" ? "false" : "true";
        }
        if (old[0] == '{') {
            // In a list the copy becomes one more entry. After a field's name it leaves text that
            // is no longer valid JSON.
            return Below(2) ? old + ", " + old : "{}"; // duplicated or empty
        }
        if (old[0] == '[') {
            return "[]";
        }
        if (old[0] == '"') {
            std::string value = old;
            switch (Below(3)) {
            case 0:
                // The size includes both quotes: "ab" has 4, so position 1 or 2 is erased. A
                // single letter is kept, since erasing it would give the empty string of the next
                // case.
                return value.size() > 3 ? value.erase(1 + Below(value.size() - 2), 1) : old; // misspelt
            case 1:
                return "\"\"";
            default: {
                // Borrows another string from the same file, which may be a name or a value. If
                // the piece drawn isn't a string, the old text is returned and the attempt fails.
                const Piece other = OneOf(pieces);
                value = content.substr(other.begin, other.end - other.begin);
                return value[0] == '"' ? value : old;
            }
            }
        }
        // Also reached by null, which atof reads as 0.
        const double number = std::atof(old.c_str());
        const std::vector<double> others{0, -1, 1, -number, number * 10, number / 10, number * 1000, 1e6, 1e9, 0.5};
        const double other = OneOf(others);
        // Whole numbers are written without a fraction: 5 can become 50 or 0.5, but not 50.0.
        return other == std::trunc(other) ? fmt::format("{:.0f}", other) : fmt::format("{}", other);
    }

    bool ChangeLetter(Change& change) {
        const size_t place = Below(change.content.size());
        // Flips one of the eight bits, so the byte always differs: flipping bit 1 turns 'a' (0x61)
        // into 'c' (0x63).
        const char letter = static_cast<char>(change.content[place] ^ (1 << Below(8)));
        const bool isText = !change.file.ends_with(".bytes");
        return Replace(change, {place, place + 1}, isText ? change.content.substr(place, 1) : "a byte",
                       std::string(1, letter));
    }

    // Always returns true, so that callers can pass it on as their own success. The description is
    // made first, because the edit may invalidate the iterator used for counting lines.
    static bool Replace(Change& change, const Piece& piece, const std::string& old, const std::string& value) {
        const auto begin = change.content.begin();
        const auto line = 1 + std::count(begin, begin + static_cast<ptrdiff_t>(piece.begin), '\n');
        change.text = fmt::format("line {}: {:.60} -> {:.60}", line, old, value);
        // A removed object can span several lines, but the report has one line for each change.
        std::ranges::replace(change.text, '\n', ' ');
        change.content.replace(piece.begin, piece.end - piece.begin, value);
        return true;
    }

    const std::vector<std::string>& _files;
    std::mt19937 _random;
};

/// Creates a folder with the game's data in which one file is replaced, and returns it.
fs::path FolderWith(const Change& change, const fs::path& folder) {
    // Clears what the previous child left. Links are removed without touching the files they point
    // to.
    fs::remove_all(folder);
    for (const auto& entry : fs::recursive_directory_iterator(core::DataFolder())) {
        const fs::path place = folder / fs::relative(entry.path(), core::DataFolder());
        fs::create_directories(entry.is_directory() ? place : place.parent_path());
        if (!entry.is_directory()) {
            fs::create_symlink(entry.path(), place);
        }
    }
    // The link has to go first. Writing through it would overwrite the game's real data.
    fs::remove(folder / change.file);
    std::ofstream(folder / change.file, std::ios::binary) << change.content;
    return folder;
}

/// Collects the errors that are logged, and warnings about the data.
class Errors {
public:
    Errors() {
        core::Logger::SetLevel(core::LogLevel::Warning);
        core::Logger::SetLogger(
            std::make_shared<core::EngineLogger>([this](core::EEngineLogEntry entry, std::string_view line) {
                const std::lock_guard lock(_mutex);
                constexpr size_t Longest = 300;
                if (entry != core::EEngineLogEntry::Warning) {
                    // Text before the first bracket is dropped, so lines that differ only there
                    // are kept once in the set.
                    _errors.emplace(line.substr(line.find('['), Longest));
                } else if (line.find("(line ") != line.npos) {
                    // Only warnings about data mention a line number. All others are expected, and ignored.
                    _warnings.emplace(line.substr(line.find('['), Longest));
                }
            }));
    }
    // The logger's function holds a pointer to this object, so it must be detached before the sets
    // are gone.
    ~Errors() { core::Logger::SetLogger(nullptr); }

    // Only reads: the lines stay in the set, and a second call returns them again. Without any
    // lines the result is empty, which Play uses to choose the verdict.
    std::string Take(bool isSerious) {
        const std::lock_guard lock(_mutex);
        std::string all;
        for (const std::string& line : isSerious ? _errors : _warnings) {
            all += "\n      " + line;
        }
        return all;
    }

private:
    std::mutex _mutex;
    std::set<std::string> _errors;
    std::set<std::string> _warnings;
};

/// Counts attacks and hits, to show whether anything happens in a match.
class Liveliness {
public:
    explicit Liveliness(core::Container& match) {
        auto& bus = match.Get<players::IPlayerBusSubscriber>();
        bus.Subscribe<weapons::WeaponAttackSignal>(_subscriptions, [this](auto&) { ++_attacks; });
        bus.Subscribe<players::PlayerDamageSignal>(_subscriptions, [this](auto&) { ++_hits; });
    }
    std::string Text() const { return fmt::format("{} attacks, {} hits", _attacks, _hits); }
    // One missing kind is enough: 12 attacks without a hit count as dead.
    bool IsDead() const { return _attacks == 0 || _hits == 0; }

private:
    int _attacks = 0;
    int _hits = 0;
    core::Lifetime _subscriptions;
};

std::string Play(game::EGameMode mode) {
    constexpr double FrameSeconds = 1.0 / 30;
    constexpr int MatchSeconds = 25;
    // Declared before the game and so destroyed after it, because the game may log until its end.
    Errors errors;
    try {
        CheckData();
    } catch (const std::exception& error) {
        return std::string("refused: ") + error.what();
    }
    std::string life;
    bool isDull = false;
    try {
        Game game({.language = "English", .seed = 1});
        const auto isInMenu = [&] {
            return game.Containers() && game.Containers()->SceneContainer() &&
                   game.Containers()->SceneContainer()->Find<menu::MainWindowPresenter>() &&
                   game.Containers()->SceneContainer()->Get<menu::MainWindowPresenter>().IsOpened();
        };
        // Allows about 33 seconds of game time for the menu to appear.
        for (int frame = 0; frame < 1000 && !isInMenu(); ++frame) {
            game.Host().Advance(FrameSeconds);
        }
        if (!isInMenu()) {
            return "WRONG: there is no menu" + errors.Take(true);
        }
        OpenWindows(game, [&](const shell::IWindowPresenter&) {
            for (int frame = 0; frame < 10; ++frame) {
                game.Host().Advance(FrameSeconds);
            }
        });
        game.Containers()->GlobalContainer().Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(mode);
        game.Host().Advance(0);
        game.Host().Advance(0);
        game.StartMatch();
        const Liveliness liveliness(game.Match());
        for (int frame = 0; frame < MatchSeconds / FrameSeconds; ++frame) {
            game.Host().Advance(FrameSeconds);
        }
        life = liveliness.Text();
        // In these two modes, 25 seconds without attacks or hits aren't reported as dull.
        isDull = liveliness.IsDead() && mode != game::EGameMode::BattleRoyale && mode != game::EGameMode::Tutorial;
    } catch (const std::exception& error) {
        return std::string("WRONG: ") + error.what() + errors.Take(true);
    }
    // The game was destroyed at the end of the try block, so errors logged while it shut down are
    // included.
    const std::string serious = errors.Take(true);
    const std::string logged = errors.Take(false);
    // Errors alone are WRONG, but errors together with a warning about the data are "told", since
    // the mistake was explained. Warnings alone don't change the verdict: the match is still
    // "played" or DULL, with the warnings appended.
    const char* verdict = !serious.empty() && logged.empty() ? "WRONG: " : isDull ? "DULL: " : "played: ";
    return (serious.empty() || logged.empty() ? verdict : "told: ") + life + serious + logged;
}

void Run(const Arguments& arguments) {
    constexpr rlim_t MaxSeconds = 100;
    constexpr rlim_t MaxBytes = 3ull << 30;
    using enum game::EGameMode;
    constexpr game::EGameMode Modes[] = {Deathmatch, Domination, Gunfight, SoloDeathmatch, BattleRoyale, Tutorial};

    std::vector<std::string> files;
    for (const auto& entry : fs::recursive_directory_iterator(core::DataFolder())) {
        const std::string name = fs::relative(entry.path(), core::DataFolder());
        if (entry.is_regular_file() && !name.ends_with(".png") && !name.ends_with(".woff") &&
            name.find(arguments.part) != name.npos) {
            files.push_back(name);
        }
    }
    if (files.empty()) {
        throw core::ArgumentError("--in: no file's name contains '" + arguments.part + "'");
    }
    // Directories are listed in no fixed order. Without sorting, the same seed could pick another
    // file elsewhere.
    std::ranges::sort(files);
    // The process number keeps runs at the same time out of each other's folders.
    const fs::path folder = fs::temp_directory_path() / ("fracas-changed-data-" + std::to_string(getpid()));
    for (int32_t seed = arguments.first; seed < arguments.first + arguments.count; ++seed) {
        const Change change = Changer(files, static_cast<uint32_t>(seed)).Next();
        // Flushed before the fork, as the child would otherwise inherit the buffered text and
        // print it again.
        std::cout << fmt::format("{} {}, {}\n    ", seed, change.file, change.text) << std::flush;
        const pid_t child = fork();
        if (child == 0) {
            const rlimit seconds{MaxSeconds, MaxSeconds};
            const rlimit bytes{MaxBytes, MaxBytes};
            // Set in the child only, so the parent isn't limited. Memory beyond 3 GiB makes an
            // allocation fail, which Play can report as an exception.
            setrlimit(RLIMIT_CPU, &seconds);
            setrlimit(RLIMIT_AS, &bytes);
            // FolderWith still reads the original data folder, since the right side is evaluated
            // before the assignment. The parent's own setting stays as it was.
            core::DataFolder() = FolderWith(change, folder);
            core::SeedProcess(1);
            // Seed 1 plays Domination, seed 6 is back at Deathmatch.
            std::cout << Play(Modes[seed % std::size(Modes)]) << std::endl;
            // Leaves without running the parent's inherited cleanup or going on with the loop. The
            // verdict has already been flushed by endl.
            _exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        if (WIFSIGNALED(status)) {
            // The processor time limit can end a child with either signal, depending on whether
            // the soft or the hard limit is noticed first.
            const bool isBusy = WTERMSIG(status) == SIGXCPU || WTERMSIG(status) == SIGKILL;
            std::cout << (isBusy ? "ENDLESS" : "CRASH") << std::endl;
        }
    }
    fs::remove_all(folder);
}

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"COUNT",  "",     "number of values to change",
        [](Arguments& arguments, std::string_view text) { arguments.count = core::ReadCount(text); }},
    {"--seed", "N",    "random seed of the first change (default: 1)",
        [](Arguments& arguments, std::string_view text) { arguments.first = core::ReadCount(text); }},
    {"--in",   "PART", "only change files whose name contains PART",
        [](Arguments& arguments, std::string_view text) { arguments.part = text; }},
};
// clang-format on

} // namespace

int main(int count, char** texts) {
    return core::RunProgram("test-changed-data", "Changes random values in the game's data, and reports what happens.",
                            Options, {texts + 1, texts + count}, Run);
}
