/*
 * Sends HTTP requests with libcurl on one worker thread and hands the answers back through the
 * scheduler. Send builds a Transfer, which owns the curl handle and collects the response, and a
 * Call, which holds the callback and is tied to the owner's lifetime. The worker takes transfers
 * from a list guarded by a mutex, runs them side by side, and posts each result to the main
 * thread. Callbacks are run and cleared only there; the worker just reads an atomic flag to drop
 * requests that nobody waits for.
 */
#include "shell/web/WebClient.h"

#include "core/Errors.h"

#include <curl/curl.h>

#include <atomic>
#include <mutex>
#include <thread>
#include <vector>

namespace shell {

std::string UrlEncoded(std::string_view text) {
    constexpr std::string_view Digits = "0123456789ABCDEF";
    constexpr std::string_view Plain = "-._~";
    std::string encoded;
    for (const char character : text) {
        const auto byte = static_cast<uint8_t>(character);
        // The cast to an unsigned byte matters, because std::isalnum is undefined for negative
        // values. The limit of 128 keeps the locale from accepting other letters.
        if (byte < 128 && (std::isalnum(byte) || Plain.find(character) != std::string_view::npos)) {
            encoded += character;
        } else {
            // One escape per byte: 0xC3 is 195, and 195 / 16 = 12 gives C, 195 % 16 = 3 gives 3,
            // so the result is "%C3".
            encoded += {'%', Digits[byte / 16], Digits[byte % 16]};
        }
    }
    return encoded;
}

std::string FormBody(std::initializer_list<std::pair<std::string_view, std::string_view>> fields) {
    std::string body;
    for (const auto& [name, value] : fields) {
        // The fields a = "1" and b = "x y" become "a=1&b=x%20y".
        body += (body.empty() ? "" : "&") + UrlEncoded(name) + "=" + UrlEncoded(value);
    }
    return body;
}

/// The main thread's side of a request. The worker thread keeps it alive, but only calls IsWanted.
class WebClient::Call final : public core::Lifetime::Member {
public:
    Call(core::Lifetime& owner, std::function<void(const WebResponse&)> onAnswer) : _onAnswer(std::move(onAnswer)) {
        Join(owner);
    }

    bool IsWanted() const { return _isWanted; }

    // Leaves the owner and moves the callback to a local variable first, so the callback may end
    // the owner without destroying the function that is running. Does nothing if the owner has
    // already ended.
    void Answer(const WebResponse& answer) {
        Leave();
        if (const auto onAnswer = std::exchange(_onAnswer, nullptr)) {
            onAnswer(answer);
        }
    }

private:
    // Releases what the callback has captured at once. An answer that is already posted then finds
    // no callback, and the worker drops a transfer that is still running.
    void OnLifetimeEnd() override {
        _onAnswer = nullptr;
        _isWanted = false;
    }

    std::function<void(const WebResponse&)> _onAnswer;
    // Atomic, because the main thread clears it while the worker reads it.
    std::atomic<bool> _isWanted = true;
};

/// A request in progress.
class WebClient::Transfer final {
public:
    Transfer(const WebRequest& request, std::shared_ptr<Call> call)
        : _call(std::move(call)), _maxBodySize(request.maxBodySize), _easy(curl_easy_init()) {
        if (!_easy) {
            throw core::Error("cannot create a web request");
        }
        const bool isSecure = request.address.starts_with("https:");
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_URL, request.address.c_str());
        Set(CURLOPT_USERAGENT, "fracas");
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, 5L);
        Set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeoutSeconds * 1000));
        // Keeps curl from using signals for timeouts, which don't work well with several threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L); // don't wait for name servers that don't respond
        Set(CURLOPT_ERRORBUFFER, _error);
        Set(CURLOPT_WRITEFUNCTION, &Transfer::OnBody);
        Set(CURLOPT_WRITEDATA, this);
        for (const std::string& header : request.headers) {
            AddHeader(header);
        }
    }
    // The curl handle stores pointers to this object and its error buffer, so a transfer must keep
    // its address. The lists therefore move unique pointers, not transfers.
    Transfer(const Transfer&) = delete;
    ~Transfer() {
        // The handle goes first, because it refers to the header list without owning it.
        curl_easy_cleanup(_easy);
        curl_slist_free_all(_headers);
    }

    void SetBody(const std::string& body) {
        // The size must be set before the body is copied. Otherwise curl would measure the text
        // itself and stop at the first zero byte.
        Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
        Set(CURLOPT_COPYPOSTFIELDS, body.data());
        AddHeader("Expect:"); // removes this header, which would ask the server's permission before the body is sent
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
    }

    static Transfer& Of(CURL* easy) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(easy, CURLINFO_PRIVATE, &transfer);
        return *transfer;
    }

    CURL* Easy() const { return _easy; }
    bool IsWanted() const { return _call->IsWanted(); }
    std::shared_ptr<Call> TakeCall() { return std::move(_call); }

    WebResponse TakeAnswer(CURLcode result) {
        long status = 0;
        curl_easy_getinfo(_easy, CURLINFO_RESPONSE_CODE, &status);
        _answer.status = static_cast<int>(status);
        double seconds = 0;
        curl_easy_getinfo(_easy, CURLINFO_TOTAL_TIME, &seconds);
        _answer.seconds = static_cast<float>(seconds);
        curl_header* date = nullptr;
        // The -1 selects the last response, which matters after redirects. The value belongs to
        // the handle, so it is copied.
        if (curl_easy_header(_easy, "date", 0, CURLH_HEADER, -1, &date) == CURLHE_OK) {
            _answer.date = date->value;
        }
        // An error set by OnBody is kept, as it says more than curl's general write error.
        if (result != CURLE_OK && _answer.error.empty()) {
            _answer.error = *_error ? _error : curl_easy_strerror(result);
        }
        return std::move(_answer);
    }

private:
    template <class T>
    void Set(CURLoption option, T value) {
        curl_easy_setopt(_easy, option, value);
    }

    void AddHeader(const std::string& header) {
        // The first append creates the list, so the option is set again with the returned pointer.
        _headers = curl_slist_append(_headers, header.c_str());
        Set(CURLOPT_HTTPHEADER, _headers);
    }

    static size_t OnBody(char* bytes, size_t, size_t count, void* self) {
        auto& transfer = *static_cast<Transfer*>(self);
        // Checked before appending, so the body never exceeds the limit: with a limit of 65536 and
        // 65000 bytes stored, a block of 600 is refused.
        if (transfer._answer.body.size() + count > transfer._maxBodySize) {
            transfer._answer.error = "the response is too long";
            return 0; // aborts the transfer
        }
        transfer._answer.body.append(bytes, count);
        return count;
    }

    std::shared_ptr<Call> _call;
    WebResponse _answer;
    size_t _maxBodySize;
    char _error[CURL_ERROR_SIZE] = {};
    CURL* _easy;
    curl_slist* _headers = nullptr;
};

/// The thread that processes all requests in parallel.
class WebClient::Worker final {
public:
    explicit Worker(core::Scheduler& scheduler) : _scheduler(scheduler) {
        // A static variable, so curl is set up once per process even if several workers are
        // created.
        static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
        _multi = started == CURLE_OK ? curl_multi_init() : nullptr;
        if (!_multi) {
            throw core::Error("cannot initialise web requests");
        }
        // Started last, because the thread uses the other members immediately.
        _thread = std::thread([this] { Run(); });
    }

    ~Worker() {
        {
            const std::lock_guard lock(_mutex);
            _isEnding = true;
        }
        // Interrupts the poll, so that joining doesn't have to wait for its timeout. Only after
        // the join may this thread touch the running transfers, whose handles must leave the multi
        // handle before either is destroyed. Their callbacks are not called.
        curl_multi_wakeup(_multi);
        _thread.join();
        for (const auto& transfer : _running) {
            curl_multi_remove_handle(_multi, transfer->Easy());
        }
        _running.clear();
        curl_multi_cleanup(_multi);
    }

    void Begin(std::unique_ptr<Transfer> transfer) {
        {
            const std::lock_guard lock(_mutex);
            _pending.push_back(std::move(transfer));
        }
        // Ends the worker's poll early, so that the new request starts without delay.
        curl_multi_wakeup(_multi);
    }

private:
    void Run() {
        constexpr int MaxWaitMilliseconds = 1000; // cancelled requests are removed after this time at the latest
        while (StartPending()) {
            std::erase_if(_running, [this](const auto& transfer) {
                // A transfer is destroyed only after curl has let go of its handle.
                return !transfer->IsWanted() && curl_multi_remove_handle(_multi, transfer->Easy()) == CURLM_OK;
            });
            int running = 0;
            curl_multi_perform(_multi, &running);
            int left = 0;
            while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
                // The result is passed by value, because Finish removes the handle, which makes
                // the message invalid.
                Finish(Transfer::Of(message->easy_handle), message->data.result);
            }
            curl_multi_poll(_multi, nullptr, 0, MaxWaitMilliseconds, nullptr);
        }
    }

    /// Starts the waiting requests. Returns false if the thread should end.
    bool StartPending() {
        const std::lock_guard lock(_mutex);
        for (auto& transfer : _pending) {
            curl_multi_add_handle(_multi, transfer->Easy());
            _running.push_back(std::move(transfer));
        }
        _pending.clear();
        return !_isEnding;
    }

    // The call and the answer are moved out before the transfer is erased. It must leave the list
    // here, because IsWanted can't be used once the call is taken. The reference is invalid after
    // the last line.
    void Finish(Transfer& transfer, CURLcode result) {
        _scheduler.Post([call = transfer.TakeCall(), answer = transfer.TakeAnswer(result)] { call->Answer(answer); });
        curl_multi_remove_handle(_multi, transfer.Easy());
        std::erase_if(_running, [&](const auto& other) { return other.get() == &transfer; });
    }

    core::Scheduler& _scheduler;
    CURLM* _multi = nullptr;
    std::vector<std::unique_ptr<Transfer>> _running; // only used by the worker thread
    std::mutex _mutex;                               // guards the next two members
    std::vector<std::unique_ptr<Transfer>> _pending;
    bool _isEnding = false;
    std::thread _thread;
};

WebClient::WebClient(core::Scheduler& scheduler) : _scheduler(scheduler) {}

// Defined here because Worker is an incomplete type in the header.
WebClient::~WebClient() = default;

void WebClient::Get(core::Lifetime& owner, const WebRequest& request,
                    std::function<void(const WebResponse&)> onAnswer) {
    Send(owner, request, nullptr, std::move(onAnswer));
}

void WebClient::Post(core::Lifetime& owner, const WebRequest& request, const std::string& body,
                     std::function<void(const WebResponse&)> onAnswer) {
    Send(owner, request, &body, std::move(onAnswer));
}

void WebClient::Send(core::Lifetime& owner, const WebRequest& request, const std::string* body,
                     std::function<void(const WebResponse&)> onAnswer) {
    for (const std::string& header : request.headers) {
        // Headers are passed on as they are, so a line break would start another one. This is
        // checked before the call joins its owner.
        if (header.find_first_of("\r\n") != header.npos) {
            throw core::ArgumentError("A header must not contain line breaks.", "headers");
        }
    }
    auto transfer = std::make_unique<Transfer>(request, std::make_shared<Call>(owner, std::move(onAnswer)));
    if (body) {
        transfer->SetBody(*body);
    }
    if (!_worker) {
        _worker = std::make_unique<Worker>(_scheduler);
    }
    _worker->Begin(std::move(transfer));
}

} // namespace shell
