#pragma once

#include <chrono>
#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <poll.h>
#include <spawn.h>
#include <stdexcept>
#include <string>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>
#include <vector>

/// Runs another program from the same build. The destructor ends it if it is still running.
class Program {
public:
    Program(const std::string& name, std::vector<std::string> arguments) {
        const std::string path = std::filesystem::read_symlink("/proc/self/exe").parent_path() / name;
        arguments.insert(arguments.begin(), path);
        std::vector<char*> texts;
        for (std::string& argument : arguments) {
            texts.push_back(argument.data());
        }
        texts.push_back(nullptr);

        int ends[2];
        if (pipe2(ends, O_CLOEXEC) != 0) {
            throw std::runtime_error("no pipe");
        }
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
        const int error = posix_spawn(&_process, path.c_str(), &actions, nullptr, texts.data(), environ);
        posix_spawn_file_actions_destroy(&actions);
        close(ends[1]);
        _output = ends[0];
        if (error != 0) {
            throw std::runtime_error(path + " can't be started");
        }
    }
    ~Program() {
        End(SIGTERM);
        close(_output);
    }
    Program(const Program&) = delete;

    pid_t Id() const { return _process; }
    /// Kills the program without giving it a chance to clean up.
    void CutOff() { End(SIGKILL); }

    /// Returns the next line of output, or an empty string if the program has ended or printed nothing for a minute.
    std::string NextLine() {
        constexpr int TimeoutMilliseconds = 60000;
        for (;;) {
            if (const size_t end = _read.find('\n'); end != _read.npos) {
                const std::string line = _read.substr(0, end);
                _read.erase(0, end + 1);
                return line;
            }
            char bytes[4096];
            pollfd waiting{_output, POLLIN, 0};
            const ssize_t count = poll(&waiting, 1, TimeoutMilliseconds) > 0 ? read(_output, bytes, sizeof(bytes)) : 0;
            if (count <= 0) {
                return "";
            }
            _read.append(bytes, static_cast<size_t>(count));
        }
    }
    /// Returns the next line that contains the text, or an empty string if the program ends first or prints nothing for
    /// a minute.
    std::string NextLineWith(const std::string& text) {
        std::string line = NextLine();
        while (!line.empty() && line.find(text) == line.npos) {
            line = NextLine();
        }
        return line;
    }
    /// Returns all remaining lines, until the program ends or prints nothing for a minute.
    std::vector<std::string> Rest() {
        std::vector<std::string> lines;
        for (std::string line = NextLine(); !line.empty(); line = NextLine()) {
            lines.push_back(line);
        }
        return lines;
    }

private:
    void End(int signal) {
        if (_process > 0) {
            kill(_process, signal);
            waitpid(std::exchange(_process, 0), nullptr, 0);
        }
    }

    pid_t _process = 0;
    int _output = -1;
    std::string _read;
};
