/*
 * Prepares replies on a local test server, downloads tables from it and compares the request sent,
 * the text returned and the replies that count as failures. Then checks addresses for which a
 * password is refused.
 */
#include "content/tables/Spreadsheet.h"
#include "core/Errors.h"
#include "shell/web/TestServer.h"

#include <gmock/gmock.h>

namespace content {

using testing::HasSubstr;

TEST(Spreadsheet, ReturnsOnlyCompleteTables) {
    TestServer server;
    const auto get = [&](const char* path) {
        return DownloadTable(
            {.Url = server.Address() + path, .Spreadsheet = "1a b", .Password = "p&ss=ü", .Timeout = 0.3f}, "Weapons");
    };
    // The first marker ends the header line and the rest is the table, so a second marker in the
    // data is kept.
    server.Set("/table", {.body = "type: Weapons_ENDTYPE\n{\"a\": 1}\n_ENDTYPE\n"});
    EXPECT_EQ(get("/table"), "{\"a\": 1}\n_ENDTYPE\n");
    EXPECT_THAT(server.Request("/table"),
                HasSubstr("action=GetTableMapped&type=Weapons&ssid=1a%20b&pass=p%26ss%3D%C3%BC"));
    EXPECT_THAT(server.Request("/table"), HasSubstr("application/x-www-form-urlencoded"));
    server.Set("/empty", {.body = "_ENDTYPE\n"});
    EXPECT_EQ(get("/empty"), "");

    server.Set("/cut", {.body = "type: Weapons_END"});
    server.Set("/refused", {.status = 403, .body = "_ENDTYPE\nno"});
    server.Set("/slow", {.neverResponds = true});
    // The target would answer with a complete table, so an error shows that the redirect isn't
    // followed.
    server.Set("/elsewhere", {.status = 307, .headers = "Location: " + server.Address() + "/table\r\n"});
    for (const char* path : {"/cut", "/refused", "/slow", "/elsewhere"}) {
        EXPECT_THROW(get(path), core::Error) << path;
    }
    server.Unplug();
    EXPECT_THROW(get("/table"), core::Error);
}

TEST(Spreadsheet, SendsThePasswordOnlyOverSecureConnections) {
    // In the third address, "localhost:x" is only user information; the host is example.invalid.
    for (const char* url : {"http://example.invalid/", "http://localhost.example.invalid/",
                            "http://localhost:x@example.invalid/", "example.invalid", ""}) {
        EXPECT_THROW(DownloadTable({.Url = url, .Password = "secret"}, "Weapons"), core::ArgumentError) << url;
    }
}

} // namespace content
