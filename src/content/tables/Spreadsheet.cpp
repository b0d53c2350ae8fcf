/*
 * Downloads one table by posting a form with the password to the configured URL and blocking until
 * the reply is in. The URL is checked before anything is sent, and the reply's status before its
 * body is unpacked, so each kind of failure throws its own error.
 */
#include "content/tables/Spreadsheet.h"

#include "core/Errors.h"
#include "core/text/Format.h"

#include <thread>

namespace content {

static bool IsTrusted(std::string_view url) {
    if (url.starts_with("https://")) {
        return true;
    }
    for (const std::string_view own : {"http://127.0.0.1", "http://localhost", "http://[::1]"}) {
        // The character after the host must end the URL or start a port or path. Otherwise a
        // longer host name that merely begins with "localhost" would match.
        if (url.starts_with(own) && (url.size() == own.size() || url[own.size()] == ':' || url[own.size()] == '/')) {
            return url.find('@') == std::string_view::npos; // text before an @ is a user name, not the host
        }
    }
    return false;
}

/// Returns the table, which follows the marker at the end of the response's header.
static std::string UnpackTable(const std::string& response) {
    constexpr std::string_view TypeEnd = "_ENDTYPE\n";
    const size_t end = response.find(TypeEnd);
    if (end == std::string::npos) {
        throw core::FormatError("The response is not a table: " + response.substr(0, 200));
    }
    // Skips the nine characters of the marker too: if it starts at index 5, the table starts at
    // 14. A marker at the very end gives an empty table.
    return response.substr(end + TypeEnd.size());
}

std::string DownloadTable(const SpreadsheetSettings& settings, const std::string& name) {
    constexpr size_t MaxTableSize = 16 * 1024 * 1024;
    constexpr std::chrono::milliseconds Pause(10);
    if (!IsTrusted(settings.Url)) {
        throw core::ArgumentError("The password is only sent to https:// addresses, not to '" + settings.Url + "'");
    }
    core::Scheduler scheduler;
    shell::WebClient web(scheduler);
    core::Lifetime waiting;
    std::optional<shell::WebResponse> answer;
    web.Post(waiting, {.address = settings.Url, .timeoutSeconds = settings.Timeout, .maxBodySize = MaxTableSize},
             shell::FormBody({{"action", "GetTableMapped"},
                              {"type", name},
                              {"ssid", settings.Spreadsheet},
                              {"pass", settings.Password}}),
             [&](const shell::WebResponse& arrived) { answer = arrived; });
    // The callback writes to the local `answer` by reference, so the function must stay here until
    // it has run. Advancing the scheduler on this thread keeps the loop going.
    while (!answer) {
        std::this_thread::sleep_for(Pause);
        scheduler.Advance(0);
    }
    if (!answer->IsSuccess()) {
        throw core::Error(
            core::Format("Connection error after {0:F1} seconds: {1}", answer->seconds,
                         answer->error.empty() ? core::Format("status {0}", answer->status) : answer->error));
    }
    return UnpackTable(answer->body);
}

} // namespace content
