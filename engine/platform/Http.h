#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {

using FormFields = std::vector<std::pair<std::string, std::string>>;

struct HttpLimits {
    double Seconds = 60;
    size_t Bytes = 16 << 20;  ///< Of the answer.
    std::string Token;        ///< Proves who asks. No other server learns it, whereto the request may be sent on.
};

/// A question to a server. It is asked beside the game; look in later frames whether the answer is there:
///
///     const HttpRequest request = HttpRequest::Get(address, {.Seconds = 5});
///     while (!request.IsDone()) co_await NextFrame();
///     if (request.Outcome() == HttpRequest::Success) Read(request.Body());
///
/// Only http and https addresses are asked or followed. Whoever lets go of a request no longer wants its answer.
class HttpRequest {
public:
    static HttpRequest Get(std::string address, HttpLimits limits = {});
    static HttpRequest Head(std::string address, HttpLimits limits = {});
    static HttpRequest Post(std::string address, const FormFields& form, HttpLimits limits = {});

    enum Result {
        UnderWay,
        Success,
        ErrorStatus,  ///< The server answered with 400 or above.
        NoAnswer      ///< No connection, too slow, too large, not a web address.
    };
    bool IsDone() const { return Outcome() != UnderWay; }
    Result Outcome() const;
    int Status() const;               ///< 0 without an answer.
    const std::string& Body() const;  ///< Of an error, too.
    std::string Error() const;        ///< What went wrong, for the log.

    static bool IsAnyOnItsWay();  ///< Of all that go out of the program. Tests wait for silence.

    ~HttpRequest();
    HttpRequest(HttpRequest&&) noexcept = default;
    HttpRequest& operator=(HttpRequest&& other) noexcept;

    struct Exchange;

private:
    explicit HttpRequest(std::shared_ptr<Exchange> exchange);
    std::shared_ptr<Exchange> _exchange;
};

/// A server inside the program. Requests to its host never reach the network, so the game plays whole without one, and
/// tests choose the answers.
class LocalServer {
public:
    struct Question {
        std::string Method;  ///< "GET", "HEAD", "POST"
        std::string Path;    ///< "/request/api/redeem.php"
        FormFields Query, Form;
        std::string Token;

        std::string Value(std::string_view name) const;  ///< From the query, else from the form.
    };
    struct Answer {
        int Status = 200;  ///< 0: as if there were no connection.
        std::string Body;
    };
    using Handler = std::function<Answer(const Question&)>;

    static void Open(std::string host, Handler answer);  ///< It is asked on the main thread.
    static void Close(const std::string& host);

    static inline double Delay = 0.1;  ///< Seconds until an answer is there.
};

}  // namespace engine
