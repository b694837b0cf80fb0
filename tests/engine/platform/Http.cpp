#include "engine/platform/Http.h"

#include "engine/FrameLoop.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/platform/Address.h"

#include <gtest/gtest.h>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <thread>

using namespace engine;

namespace {

/// A real server on this machine, one request after the other.
class TestServer {
public:
    TestServer() : _socket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        listen(_socket, 8);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        Address = Concat("http://127.0.0.1:", ntohs(address.sin_port));
        setenv("no_proxy", "127.0.0.1", 1);
        _thread = std::thread([this] { Serve(); });
    }
    ~TestServer() {
        _isEnding = true;
        shutdown(_socket, SHUT_RDWR);
        _thread.join();
        close(_socket);
    }
    std::string Address;

private:
    void Serve() {
        for (int client = 0; !_isEnding && (client = accept(_socket, nullptr, nullptr)) >= 0; close(client)) {
            char question[4096];
            const ssize_t size = read(client, question, sizeof question);
            if (size > 0) Answer(client, std::string_view(question, size_t(size)));
        }
    }
    void Answer(int client, std::string_view question) {
        const std::string_view path =
            question.substr(question.find(' ') + 1, question.find(" HTTP") - question.find(' ') - 1);
        if (path == "/slow") {
            for (int i = 0; i < 100 && !_isEnding; ++i) usleep(10'000);
            return;
        }
        std::string status = "200 OK", extra, body(question);
        if (path == "/missing") status = "404 Not Found", body = "no such thing";
        if (path == "/empty") status = "204 No Content", body = "";
        if (path == "/large") body = std::string(100'000, 'x');
        if (path == "/there") status = "302 Found", extra = "Location: /here\r\n";
        if (path == "/trap") status = "302 Found", extra = "Location: file:///etc/passwd\r\n";
        const std::string answer = Concat("HTTP/1.1 ", status, "\r\nConnection: close\r\n", extra,
                                          "Content-Length: ", body.size(), "\r\n\r\n", body);
        send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
    }

    int _socket;
    std::atomic<bool> _isEnding = false;
    std::thread _thread;
};

void Await(const HttpRequest& request) {
    for (int i = 0; i < 2000 && !request.IsDone(); ++i) usleep(5000);
    ASSERT_TRUE(request.IsDone());
}

TEST(Http, TellsAnAnswerFromAnErrorFromNoAnswer) {
    const TestServer server;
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
        EXPECT_EQ(request.Error().empty(), outcome == HttpRequest::Success) << path << request.Error();
    }
    for (const char* address : {"file:///etc/passwd", "127.0.0.1", "http://127.0.0.1/a b", ""})
        EXPECT_EQ(HttpRequest::Get(address).Outcome(), HttpRequest::NoAnswer) << address;
}

TEST(Http, FormsArriveIntactAndHeadsBringNoBody) {
    const TestServer server;
    const HttpRequest post = HttpRequest::Post(server.Address + "/form", {{"a b", "1&2=3+é"}, {"empty", ""}});
    Await(post);
    EXPECT_TRUE(post.Body().ends_with("\r\n\r\na%20b=1%262%3D3%2B%C3%A9&empty=")) << post.Body();
    const HttpRequest head = HttpRequest::Head(server.Address + "/here");
    Await(head);
    EXPECT_EQ(head.Outcome(), HttpRequest::Success);
    EXPECT_EQ(head.Body(), "");
}

TEST(Http, ServersInsideTheProgramAnswerAfterAWhile) {
    LocalServer::Open("inside.test", [](const LocalServer::Question& question) -> LocalServer::Answer {
        if (question.Path == "/offline") return {0, {}};
        return {200, question.Method + question.Path + "?" + question.Value("code") + question.Value("save")};
    });
    const HttpRequest get = HttpRequest::Get("https://Inside.test/redeem.php?v=1&code=" + EscapeForAddress("Ä &=%"));
    const HttpRequest post = HttpRequest::Post("https://inside.test/save", {{"save", "{\"a\": 1}"}});
    const HttpRequest offline = HttpRequest::Get("https://inside.test/offline");
    EXPECT_FALSE(get.IsDone());
    for (int i = 0; i < 20; ++i) FrameLoop::Run(0.01);
    EXPECT_EQ(get.Body(), "GET/redeem.php?Ä &=%");
    EXPECT_EQ(post.Body(), "POST/save?{\"a\": 1}");
    EXPECT_EQ(offline.Outcome(), HttpRequest::NoAnswer);
    LocalServer::Close("inside.test");
}

}  // namespace
