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
    float longestSeconds = 10;
    size_t longestBody = 64 * 1024; // bytes; what is longer is an error
};

struct WebResponse {
    int status = 0;    // 0: no server has answered
    std::string body;  // as far as it came
    std::string date;  // the server's own, as it wrote it
    std::string error; // what has gone wrong on the way; empty when the answer is whole
    float seconds = 0; // from the request to its answer

    bool IsSuccess() const { return error.empty() && status >= 200 && status < 300; }
};

/// Writes a text for a part of an address, or of a form.
std::string UrlEncoded(std::string_view text);
/// The body of a request that posts a form: its fields, in their order.
std::string FormBody(std::initializer_list<std::pair<std::string_view, std::string_view>> fields);

class IWebClient {
public:
    virtual ~IWebClient() = default;
    /// Calls back once, in a later frame, unless the owner ends before. Every failure is an answer.
    virtual void Get(core::Lifetime& owner, const WebRequest& request,
                     std::function<void(const WebResponse&)> onAnswer) = 0;
    /// Sends a body, and asks like Get: the body is that of a form, unless a header says otherwise. It is led on to
    /// secure addresses only.
    virtual void Post(core::Lifetime& owner, const WebRequest& request, const std::string& body,
                      std::function<void(const WebResponse&)> onAnswer) = 0;
};

/// Asks beside the main thread. A secure address leads only to other secure ones, and only to servers that prove who
/// they are.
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

    /// Sends a request, which without a body only asks.
    void Send(core::Lifetime& owner, const WebRequest& request, const std::string* body,
              std::function<void(const WebResponse&)> onAnswer);

    core::Scheduler& _scheduler;
    std::unique_ptr<Worker> _worker; // from the first request on
};

} // namespace shell
