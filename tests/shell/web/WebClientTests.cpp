/*
 * Sends real requests to a server on this machine and checks the responses, the errors and what
 * becomes of requests whose owner or client is gone. Responses are delivered through the
 * scheduler, so the tests advance it until an answer has arrived, or leave it alone to keep a
 * response waiting. The server's request counts show when a request is under way.
 */
#include "core/Errors.h"
#include "shell/web/TestServer.h"
#include "shell/web/WebClient.h"

#include <gmock/gmock.h>

namespace shell {

namespace {

struct Web {
    WebResponse Get(const WebRequest& request) {
        std::optional<WebResponse> answer;
        // Ends when this function returns, so a response that comes after the waiting was given up
        // can't write to `answer`, which no longer exists then.
        core::Lifetime asking;
        client.Get(asking, request, [&](const WebResponse& arrived) { answer = arrived; });
        EXPECT_FALSE(answer) << "the response must arrive in a later frame";
        EXPECT_TRUE(RunUntil([&] { scheduler.Advance(0); }, [&] { return answer.has_value(); }));
        return answer.value_or(WebResponse());
    }

    // Destroyed in reverse order: the client goes before the scheduler it was given and the server
    // it talks to.
    TestServer server;
    core::Scheduler scheduler;
    WebClient client{scheduler};
};

} // namespace

TEST(WebClient, ReturnsResponsesAndErrors) {
    Web web;
    web.server.Set("/page", {.body = "hello", .headers = "Date: Thu, 24 Dec 2026 18:00:00 GMT\r\n"});
    web.server.Set("/moved", {.status = 302, .headers = "Location: /page\r\n"});
    web.server.Set("/circle", {.status = 302, .headers = "Location: /circle\r\n"});
    web.server.Set("/file", {.status = 302, .headers = "Location: file:///etc/passwd\r\n"});
    web.server.Set("/long", {.body = std::string(200'000, 'x')});
    web.server.Set("/never", {.neverResponds = true});
    const std::string address = web.server.Address();

    for (const char* path : {"/page", "/moved"}) {
        const WebResponse answer = web.Get({.address = address + path});
        EXPECT_TRUE(answer.IsSuccess()) << answer.error;
        EXPECT_EQ(answer.body, "hello");
        EXPECT_EQ(answer.date, "Thu, 24 Dec 2026 18:00:00 GMT");
    }
    const struct {
        std::string address;
        int status;
        bool hasError;
    } failures[] = {
        {address + "/nothing", 404, false},     {address + "/circle", 302, true}, {address + "/file", 302, true},
        {address + "/long", 200, true},         {address + "/never", 0, true},    {"http://127.0.0.1:1", 0, true},
        {"https" + address.substr(4), 0, true}, // the server doesn't support HTTPS
        {"file:///etc/passwd", 0, true},        {"no address", 0, true},          {"", 0, true}};
    for (const auto& failure : failures) {
        const WebResponse answer = web.Get({.address = failure.address, .timeoutSeconds = 0.3f});
        EXPECT_FALSE(answer.IsSuccess()) << failure.address;
        EXPECT_EQ(answer.status, failure.status) << failure.address;
        EXPECT_EQ(!answer.error.empty(), failure.hasError) << failure.address << answer.error;
        EXPECT_LE(answer.body.size(), WebRequest().maxBodySize);
    }
}

TEST(WebClient, PostsABodyAndSendsHeaders) {
    Web web;
    web.server.Set("/form", {.body = "thanks"});
    const WebRequest request{.address = web.server.Address() + "/form", .headers = {"X-Player: Ada"}};
    // Much longer than the server's buffer of 1024 bytes, so it is received in many pieces.
    // Comparing the end of the request with the whole body shows that nothing was lost.
    const std::string body = "a=1&b=" + std::string(100'000, 'x');
    std::optional<WebResponse> answer;
    core::Lifetime asking;
    web.client.Post(asking, request, body, [&](const WebResponse& arrived) { answer = arrived; });
    ASSERT_TRUE(RunUntil([&] { web.scheduler.Advance(0); }, [&] { return answer.has_value(); }));
    EXPECT_EQ(answer->body, "thanks") << answer->error;
    const std::string received = web.server.Request("/form");
    EXPECT_TRUE(received.starts_with("POST /form ") && received.ends_with("\r\n\r\n" + body));
    EXPECT_THAT(received, testing::HasSubstr("\r\nX-Player: Ada\r\n"));

    // The server keeps only the latest request for a path, so this GET replaces the POST checked
    // above.
    web.Get(request);
    EXPECT_THAT(web.server.Request("/form"), testing::HasSubstr("\r\nX-Player: Ada\r\n"));
    // The line break would turn one header into two. The error must come from Get() itself, not
    // through the callback.
    EXPECT_THROW(web.client.Get(asking, {.headers = {"X-Player: Ada\r\nHost: other"}}, [](const WebResponse&) {}),
                 core::ArgumentError);
}

TEST(WebClient, DropsRequestsWhoseOwnerIsGone) {
    Web web;
    web.server.Set("/page", {.body = "hello"});
    const std::string address = web.server.Address() + "/page";
    int answers = 0;
    core::Lifetime lasting;
    {
        core::Lifetime brief;
        web.client.Get(brief, {.address = address}, [&](const WebResponse&) { ++answers; });
        // The scheduler isn't advanced here, so the request has reached the server but its
        // response is still undelivered when `brief` ends.
        RunUntil([] {}, [&] { return web.server.RequestCount("/page") == 1; });
    }
    // If a callback ends its own owner, the owner's other requests are dropped too.
    web.client.Get(lasting, {.address = address}, [&](const WebResponse&) {
        ++answers;
        lasting.End();
    });
    // Whichever of the two requests is answered first ends `lasting`, so the other must not be
    // counted. The query gives this one its own count on the server.
    web.client.Get(lasting, {.address = address + "?2"}, [&](const WebResponse&) {
        ++answers;
        lasting.End();
    });
    EXPECT_TRUE(RunUntil([&] { web.scheduler.Advance(0); }, [&] { return answers > 0; }));
    // The second request may not have reached the server when the first answer arrives, so the
    // test waits for it before concluding that its callback stays silent.
    RunUntil([&] { web.scheduler.Advance(0); }, [&] { return web.server.RequestCount("/page?2") == 1; });
    web.Get({.address = address}); // by now, all earlier responses have arrived too
    EXPECT_EQ(answers, 1);
}

TEST(WebClient, ShutsDownWithoutWaitingForServers) {
    const auto start = std::chrono::steady_clock::now();
    // Outlives the client, so the request is dropped because the client is destroyed and not
    // because its owner has ended.
    core::Lifetime owner;
    {
        Web web;
        web.server.Set("/never", {.neverResponds = true});
        web.client.Get(owner, {.address = web.server.Address() + "/never"}, [](const WebResponse&) { FAIL(); });
        RunUntil([] {}, [&] { return web.server.RequestCount("/never") == 1; });
    }
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
}

} // namespace shell
