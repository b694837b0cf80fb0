/*
 * Lets tests speak HTTP with a handler over a loopback socket. The constructor opens the socket
 * and starts a thread, which accepts a client, reads its whole request, asks the handler, sends
 * the answer and closes the connection. The destructor ends that loop and waits for it. The
 * handler runs on the server's thread, so what it shares with the test must bear use from two
 * threads.
 */
#pragma once
#include "engine/core/Text.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <string>
#include <thread>

/// A real server on this machine, one request after the other. It answers in a thread of its own.
class TestServer {
public:
    struct Question {
        std::string Path, Whole;  ///< With its parameters; everything that was sent.
    };
    struct Answer {
        std::string Status = "200 OK", Body, Header;  ///< Further lines, each with its end.
    };
    using Handler = std::function<Answer(const Question&)>;

    explicit TestServer(Handler answer) : _answer(std::move(answer)), _socket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        // The port is still zero here, so the system picks a free one; getsockname then tells
        // which.
        bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        listen(_socket, 8);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        Address = engine::Concat("http://127.0.0.1:", ntohs(address.sin_port));
        setenv("no_proxy", "127.0.0.1", 1);
        _thread = std::thread([this] { Serve(); });
    }
    ~TestServer() {
        IsEnding = true;
        // Wakes the thread from a waiting accept, which then fails. The socket is closed only
        // after the join, so that its number cannot go to another file while Serve still uses it.
        shutdown(_socket, SHUT_RDWR);
        _thread.join();
        close(_socket);
    }

    std::string Address;
    std::atomic<bool> IsEnding = false;  ///< Who takes his time stops then.

private:
    void Serve() {
        // Closing stands in the loop's step, so `continue` closes the client too.
        for (int client = 0; !IsEnding && (client = accept(_socket, nullptr, nullptr)) >= 0; close(client)) {
            const std::string question = Read(client);
            if (question.empty()) continue;
            // Cuts out what lies between the first space and " HTTP": "GET /a?b=1 HTTP/1.1" gives
            // "/a?b=1".
            const size_t begin = question.find(' ') + 1;
            const Answer answer = _answer({question.substr(begin, question.find(" HTTP") - begin), question});
            const std::string text =
                engine::Concat("HTTP/1.1 ", answer.Status, "\r\nConnection: close\r\n", answer.Header,
                               "Content-Length: ", answer.Body.size(), "\r\n\r\n", answer.Body);
            for (size_t sent = 0; sent < text.size();) {
                // May take only a part, hence the loop. Without MSG_NOSIGNAL a client that has
                // gone would end the process by SIGPIPE.
                const ssize_t size = send(client, text.data() + sent, text.size() - sent, MSG_NOSIGNAL);
                if (size <= 0) break;
                sent += size_t(size);
            }
        }
    }
    static std::string Read(int client) {
        std::string question;
        char part[4096];
        for (;;) {
            const size_t header = question.find("\r\n\r\n"), length = question.find("Content-Length: ");
            const size_t body = length < header ? std::stoul(question.substr(length + 16)) : 0;
            // With the blank line at 50 and a length of 10, the request is whole at 64 bytes.
            if (header != question.npos && question.size() >= header + 4 + body) return question;
            const ssize_t size = read(client, part, sizeof part);
            if (size <= 0) return {};
            question.append(part, size_t(size));
        }
    }

    Handler _answer;
    int _socket;
    std::thread _thread;
};
