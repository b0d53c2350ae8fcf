/*
 * Writes a recorded match to disk on a worker thread. RecordingFile queues tasks for the worker,
 * and they share one Text, which holds the stream and any fault. Begin opens a file with a
 * temporary name, Add appends ticks, and then either Finish renames the file or Drop deletes it.
 * After a failed write no more ticks are added, and Finish cuts the file back to its last complete
 * part.
 */
#include "net/replays/RecordingFile.h"

#include "core/logging/Logger.h"

#include <cerrno>
#include <cstring>
#include <fstream>

namespace net {

// Extends the whole name, so match.json becomes match.json.part in the same folder, and Finish
// only has to rename it.
static std::filesystem::path Unfinished(std::filesystem::path file) {
    return file += ".part";
}

std::string FaultText(const std::filesystem::path& recording, const std::string& reason) {
    return core::Format("The recording {0} is incomplete: {1}.", recording.string(), reason);
}

class RecordingFile::Text {
public:
    explicit Text(std::filesystem::path file) : _file(std::move(file)), _unfinished(Unfinished(_file)) {}

    void Begin(const players::MatchInfo& match) {
        _out.open(_unfinished, std::ios::binary | std::ios::trunc);
        Write(GameRecordHead(match));
    }
    void Add(const ReplayTick& tick) {
        if (_fault.empty()) {
            Write((_isEmpty ? "" : ",\n") + TickText(tick));
            // Becomes false with the first tick that is written completely. If that write fails,
            // it stays true, and Finish deletes the file.
            _isEmpty &= !_fault.empty();
        }
    }
    void Finish() {
        if (_fault.empty()) {
            Write(GameRecordEnd);
        }
        if (_isEmpty) {
            if (_fault.empty()) {
                Fail(NothingRecorded);
            }
            return Drop();
        }
        _out.close();
        std::error_code error;
        if (!_fault.empty()) {
            // Replaces an incomplete tick with the closing brackets of the recording.
            std::filesystem::resize_file(_unfinished, _size, error);
            std::ofstream(_unfinished, std::ios::binary | std::ios::app) << GameRecordEnd;
        }
        std::filesystem::rename(_unfinished, _file, error);
        if (error) {
            Fail(error.message());
        } else if (_fault.empty()) {
            core::Logger::Log("Saved the recording {0}", _file.string());
        }
    }
    void Drop() {
        _out.close();
        std::error_code ignored;
        std::filesystem::remove(_unfinished, ignored);
    }

    const std::string& Fault() const { return _fault; }

private:
    void Write(const std::string& text) {
        // Cleared so that a failure doesn't report an older error. The flush makes a full disk
        // show up at this write.
        errno = 0;
        _out << text << std::flush;
        if (_out) {
            // Counts only complete writes. If 1000 bytes are written and a tick of 300 then fails
            // halfway, this stays 1000, and Finish cuts the file there.
            _size += text.size();
        } else {
            Fail(std::strerror(errno));
        }
    }
    void Fail(const std::string& reason) {
        _fault = FaultText(_file, reason);
        core::Logger::LogError("{0}", _fault);
    }

    std::filesystem::path _file;
    std::filesystem::path _unfinished;
    std::ofstream _out;
    bool _isEmpty = true; // whether there are no ticks yet
    size_t _size = 0;     // bytes in the file, not counting an incomplete tick
    std::string _fault;
};

RecordingFile::RecordingFile(std::filesystem::path file, const players::MatchInfo& match)
    : _text(std::make_shared<Text>(std::move(file))) {
    // Captures a copy of the match, because the task may run after the constructor has returned.
    _writer->Add([text = _text, match] { text->Begin(match); });
}

RecordingFile::~RecordingFile() {
    if (!_isSaved) {
        _writer->Add([text = _text] { text->Drop(); });
    }
}

void RecordingFile::Add(ReplayTick tick) {
    _writer->Add([text = _text, tick = std::move(tick)] { text->Add(tick); });
}

std::string RecordingFile::Save() {
    _isSaved = true;
    _writer->Add([text = _text] { text->Finish(); });
    // Destroying the worker waits for its tasks, so Finish has run and this thread can read the
    // fault. Add and Save must not be called afterwards, because no worker is left.
    _writer.reset();
    return _text->Fault();
}

std::string RecordingFile::FaultOf(const std::filesystem::path& file) {
    // Errors are ignored here: if the file can't be accessed, opening it for writing fails as well, and gives the
    // reason.
    std::error_code ignored;
    if (std::filesystem::is_directory(file, ignored)) {
        return "it is a folder";
    }
    if (std::filesystem::is_other(file, ignored)) { // saving would replace a device with a file
        return "it is not a regular file";
    }
    const std::filesystem::path unfinished = Unfinished(file);
    // An unfinished recording, left over from a crash, must be kept.
    const bool isLeft = std::filesystem::exists(unfinished, ignored);
    errno = 0;
    // Appending creates a missing file but leaves the content of an existing one alone.
    if (!std::ofstream(unfinished, std::ios::binary | std::ios::app)) {
        return std::strerror(errno);
    }
    if (!isLeft) {
        std::filesystem::remove(unfinished, ignored);
    }
    return {};
}

} // namespace net
