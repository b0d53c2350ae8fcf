#include "net/replays/RecordingFile.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"

#include <fstream>

namespace net {

class RecordingFile::Text {
public:
    explicit Text(std::filesystem::path file) : _file(std::move(file)), _unfinished(_file) { _unfinished += ".part"; }

    void Begin(const players::MatchInfo& match) {
        _out.open(_unfinished, std::ios::binary | std::ios::trunc);
        _out << GameRecordHead(match);
    }
    void Add(const ReplayTick& tick) {
        _out << (std::exchange(_isEmpty, false) ? "" : ",\n") << TickText(tick) << std::flush;
    }
    void Finish() {
        _out << GameRecordEnd;
        _out.close();
        std::error_code error;
        if (_out) {
            std::filesystem::rename(_unfinished, _file, error);
        }
        if (!_out || error) {
            core::Logger::LogError("The match could not be recorded as {0}", _file.string());
            return Drop();
        }
        core::Logger::Log("The match was recorded as {0}", _file.string());
    }
    void Drop() {
        _out.close();
        std::error_code ignored;
        std::filesystem::remove(_unfinished, ignored);
    }

private:
    std::filesystem::path _file;
    std::filesystem::path _unfinished;
    std::ofstream _out;
    bool _isEmpty = true;
};

RecordingFile::RecordingFile(std::filesystem::path file, const players::MatchInfo& match)
    : _text(std::make_shared<Text>(std::move(file))) {
    _writer.Add([text = _text, match] { text->Begin(match); });
}

RecordingFile::~RecordingFile() {
    if (!_isSaved) {
        _writer.Add([text = _text] { text->Drop(); });
    }
}

void RecordingFile::Add(ReplayTick tick) {
    _writer.Add([text = _text, tick = std::move(tick)] { text->Add(tick); });
}

void RecordingFile::Save() {
    _writer.Add([text = _text] { text->Finish(); });
    _isSaved = true;
}

} // namespace net
