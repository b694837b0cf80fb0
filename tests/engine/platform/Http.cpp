/*
 * Sends real requests to small servers on this machine and checks what the caller gets to see.
 * Answer picks a reply by path, and its default sends the whole question back, so that a test can
 * read in the body what actually arrived. Await gives such a request time to finish before its
 * result is looked at. The last test needs no connection: a function inside the program answers,
 * and the frame loop brings the answers.
 */
#include "engine/platform/Http.h"

#include "engine/FrameLoop.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/platform/Address.h"
#include "tests/TestServer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

TestServer::Answer Answer(const TestServer::Question& question) {
    const std::string& path = question.Path;
    // This takes a second, longer than the 0.4 seconds that the test is willing to wait for it.
    if (path == "/slow") usleep(1'000'000);
    if (path == "/missing") return {"404 Not Found", "no such thing"};
    if (path == "/empty") return {"204 No Content"};
    // Twice the 50,000 bytes that the test accepts, so it must end as no answer.
    if (path == "/large") return {.Body = std::string(100'000, 'x')};
    if (path == "/there") return {"302 Found", "", "Location: /here\r\n"};
    if (path == "/trap") return {"302 Found", "", "Location: file:///etc/passwd\r\n"};
    return {.Body = question.Whole};
}

void Await(const HttpRequest& request) {
    // 2000 naps of 5 ms make 10 seconds, more than the 8 that the first test allows a request, so
    // a timeout there shows up as a result and not as a hang.
    for (int i = 0; i < 2000 && !request.IsDone(); ++i) usleep(5000);
    ASSERT_TRUE(request.IsDone());
}

TEST(Http, TellsAnAnswerFromAnErrorFromNoAnswer) {
    const TestServer server(Answer);
    const struct {
        const char* Path;
        HttpRequest::Result Outcome;
        int Status;
    } cases[] = {
        {"/here", HttpRequest::Success, 200},  {"/there", HttpRequest::Success, 200},
        {"/empty", HttpRequest::Success, 204}, {"/missing", HttpRequest::ErrorStatus, 404},
        {"/large", HttpRequest::NoAnswer, 0},  {"/trap", HttpRequest::NoAnswer, 0},
        {"/slow", HttpRequest::NoAnswer, 0},
    };
    for (const auto& [path, outcome, status] : cases) {
        const double patience = path == std::string_view("/slow") ? 0.4 : 8;
        const HttpRequest request = HttpRequest::Get(server.Address + path, {.Seconds = patience, .Bytes = 50'000});
        Await(request);
        EXPECT_EQ(request.Outcome(), outcome) << path;
        EXPECT_EQ(request.Status(), status) << path;
        // There is an error text exactly when the request did not succeed, which includes an
        // answer with an error status.
        EXPECT_EQ(request.Error().empty(), outcome == HttpRequest::Success) << path << request.Error();
    }
    // Nothing is awaited here: an address that is refused has its outcome at once.
    for (const char* address : {"file:///etc/passwd", "127.0.0.1", "http://127.0.0.1/a b", ""})
        EXPECT_EQ(HttpRequest::Get(address).Outcome(), HttpRequest::NoAnswer) << address;
}

TEST(Http, ATokenIsForItsServerAlone) {
    const TestServer other(
        [](const TestServer::Question& question) { return TestServer::Answer{.Body = question.Whole}; });
    // This server refers to the other one, so the other is declared first and is destroyed last.
    const TestServer server([&](const TestServer::Question& question) -> TestServer::Answer {
        if (question.Path == "/away") return {"302 Found", "", engine::Concat("Location: ", other.Address, "/\r\n")};
        return {.Body = question.Whole};
    });
    for (const char* path : {"/here", "/away"}) {
        const HttpRequest request = HttpRequest::Get(server.Address + path, {.Token = "secret"});
        Await(request);
        // "/here" must show the token. "/away" leads to the other server, whose echo must not
        // contain it.
        EXPECT_EQ(request.Body().find("Authorization: Bearer secret") != std::string::npos, path[1] == 'h') << path;
    }
}

TEST(Http, FormsArriveIntactAndHeadsBringNoBody) {
    const TestServer server(Answer);
    const HttpRequest post = HttpRequest::Post(server.Address + "/form", {{"a b", "1&2=3+é"}, {"empty", ""}});
    Await(post);
    // The echo ends with the blank line after the headers and then the form. Blanks, "&", "=" and
    // "+" inside a value are escaped, or they would be taken for separators: "1&2=3" becomes
    // "1%262%3D3".
    EXPECT_TRUE(post.Body().ends_with("\r\n\r\na%20b=1%262%3D3%2B%C3%A9&empty=")) << post.Body();
    const HttpRequest head = HttpRequest::Head(server.Address + "/here");
    Await(head);
    EXPECT_EQ(head.Outcome(), HttpRequest::Success);
    // The server would send the question back as for any other path, but a HEAD request brings
    // headers alone.
    EXPECT_EQ(head.Body(), "");
}

TEST(Http, ServersInsideTheProgramAnswerAfterAWhile) {
    LocalServer::Open("inside.test", [](const LocalServer::Question& question) -> LocalServer::Answer {
        // Status 0 stands for a server that cannot be reached.
        if (question.Path == "/offline") return {0, {}};
        return {200, question.Method + question.Path + "?" + question.Value("code") + question.Value("save")};
    });
    // The capital letter must not matter when the host is looked up, and the escaped value must
    // reach the server as it was.
    const HttpRequest get = HttpRequest::Get("https://Inside.test/redeem.php?v=1&code=" + EscapeForAddress("Ä &=%"));
    const HttpRequest post = HttpRequest::Post("https://inside.test/save", {{"save", "{\"a\": 1}"}});
    const HttpRequest offline = HttpRequest::Get("https://inside.test/offline");
    // Even a server inside the program does not answer within the call, so callers cannot come to
    // rely on that; the answers arrive during the frames below.
    EXPECT_FALSE(get.IsDone());
    for (int i = 0; i < 20; ++i) FrameLoop::Run(0.01);
    EXPECT_EQ(get.Body(), "GET/redeem.php?Ä &=%");
    EXPECT_EQ(post.Body(), "POST/save?{\"a\": 1}");
    EXPECT_EQ(offline.Outcome(), HttpRequest::NoAnswer);
    LocalServer::Close("inside.test");
}

}  // namespace
