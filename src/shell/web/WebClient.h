#pragma once

#include "core/container/Implements.h"
#include "core/runtime/Scheduler.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace shell {

struct WebRequest {
    std::string address;
    std::vector<std::string> headers; // "Name: value"
    float timeoutSeconds = 10;
    size_t maxBodySize = 64 * 1024; // bytes; the request fails if the response is longer
};

struct WebResponse {
    int status = 0;    // HTTP status; 0 if no server has answered
    std::string body;  // may be incomplete after an error
    std::string date;  // the response's date header
    std::string error; // describes a failed transfer; empty if the response is complete
    float seconds = 0; // duration of the request

    bool IsSuccess() const { return error.empty() && status >= 200 && status < 300; }
};

/// Percent-encodes text for use in a URL or a form.
std::string UrlEncoded(std::string_view text);
/// Returns the body of a form request. The fields keep their order.
std::string FormBody(std::initializer_list<std::pair<std::string_view, std::string_view>> fields);

class IWebClient {
public:
    virtual ~IWebClient() = default;
    /// Sends a GET request. Calls back once in a later frame, even if the request fails, unless `owner` ends first.
    virtual void Get(core::Lifetime& owner, const WebRequest& request,
                     std::function<void(const WebResponse&)> onAnswer) = 0;
    /// Sends a POST request; otherwise like Get. The body is a URL-encoded form, unless a header says otherwise. Only
    /// redirects to HTTPS addresses are followed.
    virtual void Post(core::Lifetime& owner, const WebRequest& request, const std::string& body,
                      std::function<void(const WebResponse&)> onAnswer) = 0;
};

/// Sends requests on its own thread. Checks the certificates of HTTPS servers, and doesn't follow redirects from HTTPS
/// to HTTP.
class WebClient final : public core::Implements<IWebClient> {
public:
    explicit WebClient(core::Scheduler& scheduler);
    ~WebClient();

    void Get(core::Lifetime& owner, const WebRequest& request,
             std::function<void(const WebResponse&)> onAnswer) override;
    void Post(core::Lifetime& owner, const WebRequest& request, const std::string& body,
              std::function<void(const WebResponse&)> onAnswer) override;

private:
    class Call;
    class Transfer;
    class Worker;

    /// Sends a POST request if there is a body, otherwise a GET request.
    void Send(core::Lifetime& owner, const WebRequest& request, const std::string* body,
              std::function<void(const WebResponse&)> onAnswer);

    core::Scheduler& _scheduler;
    std::unique_ptr<Worker> _worker; // created by the first request
};

} // namespace shell
