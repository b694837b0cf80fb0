/*
 * Asks web servers beside the running program and answers for some hosts out of the program
 * itself. Each request is an Exchange, shared between the caller's HttpRequest and whoever fills
 * it in. Ask sends it one of three ways: a bad address is finished at once, a host with a local
 * server gets a time for its answer, and the rest go to the thread of Wire, which drives them
 * through one libcurl multi handle. Outcome is stored last and publishes the other fields, so
 * readers must look at it first. Local answers are made inside that look.
 */
#include "engine/platform/Http.h"

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/platform/Address.h"
#include "engine/platform/services/Network.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

namespace engine {

struct HttpRequest::Exchange {
    std::string Method, Address, Form;
    HttpLimits Limits;

    std::optional<double> LocalAt;  ///< A server inside the program answers at this time.

    // The network's thread writes these until `Outcome` says that it is done.
    std::atomic<Result> Outcome = UnderWay;
    std::atomic<bool> IsAbandoned = false;
    int Status = 0;
    std::string Body, Error;

    // To be called once Body is complete: the release store of Outcome comes last and hands over
    // what was written before it. Status 404 gives ErrorStatus and the error "status 404", 200
    // without an error gives Success, and status 0, or an error with a status below 400, gives
    // NoAnswer.
    void Finish(int status, std::string error) {
        Status = status;
        Error = std::move(error);
        if (Error.empty() && status >= 400) Error = Concat("status ", status);
        Outcome.store(status == 0 || (status < 400 && !Error.empty()) ? NoAnswer
                      : status >= 400                                 ? ErrorStatus
                                                                      : Success,
                      std::memory_order_release);
    }
};

namespace {

using Exchange = HttpRequest::Exchange;

constexpr int MostRedirects = 8;

// ---- the network ----

/// One request on the wire.
class Transfer {
public:
    // libcurl keeps pointers to this object and its error buffer, so a Transfer must not move.
    // Wire holds it by unique_ptr, which lets its vector grow without moving it.
    explicit Transfer(std::shared_ptr<Exchange> exchange) : _exchange(std::move(exchange)), _handle(curl_easy_init()) {
        const Exchange& asked = *_exchange;
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_URL, asked.Address.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, long(MostRedirects));
        // libcurl may otherwise use signals for timeouts, which does not go well with threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L);  // a name that is being looked up holds up nobody
        Set(CURLOPT_ACCEPT_ENCODING, "");
        Set(CURLOPT_USERAGENT, "Vantrel");
        // Covers the whole transfer with its redirects; 5 seconds become 5000.
        Set(CURLOPT_TIMEOUT_MS, long(asked.Limits.Seconds * 1000));
        Set(CURLOPT_ERRORBUFFER, _error);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_WRITEFUNCTION, &Transfer::Take);
        if (!asked.Limits.Token.empty()) {
            Set(CURLOPT_HTTPAUTH, long(CURLAUTH_BEARER));
            Set(CURLOPT_XOAUTH2_BEARER, asked.Limits.Token.c_str());
        }
        if (asked.Method == "HEAD") Set(CURLOPT_NOBODY, 1L);
        if (asked.Method == "POST") {
            Set(CURLOPT_POSTFIELDSIZE, long(asked.Form.size()));
            // libcurl does not copy the form but reads it from the Exchange, which must live as
            // long as the handle.
            Set(CURLOPT_POSTFIELDS, asked.Form.c_str());
        }
    }
    ~Transfer() { curl_easy_cleanup(_handle); }

    CURL* Handle() const { return _handle; }
    bool IsAbandoned() const { return _exchange->IsAbandoned; }

    void Finish(CURLcode code) {
        long status = 0;
        curl_easy_getinfo(_handle, CURLINFO_RESPONSE_CODE, &status);
        // The size is asked first, since libcurl itself would only report a failed write.
        const char* problem = code == CURLE_OK ? ""
                              : _tooLarge      ? "the answer is too large"
                              : *_error        ? _error
                                               : curl_easy_strerror(code);
        // A failed transfer passes on 0 even if a status had arrived, so an answer cut off after a
        // 200 ends as NoAnswer.
        _exchange->Finish(code == CURLE_OK ? int(status) : 0, problem);
    }

private:
    template <class T>
    void Set(CURLoption option, T value) {
        curl_easy_setopt(_handle, option, value);
    }

    // Runs on the thread of Wire for each piece that arrives. An answer of exactly Limits.Bytes
    // still passes; a piece that would go beyond is dropped whole, and Body keeps what came
    // before.
    static size_t Take(const char* bytes, size_t size, size_t count, void* transfer) {
        Transfer& self = *static_cast<Transfer*>(transfer);
        std::string& body = self._exchange->Body;
        self._tooLarge = body.size() + size * count > self._exchange->Limits.Bytes;
        if (self._tooLarge) return 0;  // ends it
        body.append(bytes, size * count);
        return size * count;
    }

    std::shared_ptr<Exchange> _exchange;
    CURL* _handle;
    char _error[CURL_ERROR_SIZE] = "";
    bool _tooLarge = false;
};

/// A thread for all transfers; it begins with the first.
class Wire {
public:
    static Wire& Get() {
        static Wire wire;
        return wire;
    }
    void Add(std::shared_ptr<Exchange> exchange) {
        // Counted before the thread can see the request, so the count cannot be taken down first.
        ++OnTheirWay;
        {
            const std::lock_guard lock(_adding);
            _new.push_back(std::move(exchange));
        }
        // A wakeup given before the thread polls still ends that poll, so a request added just
        // after Begin does not wait for the timeout.
        curl_multi_wakeup(_multi);
    }
    void LookUp() { curl_multi_wakeup(_multi); }

    static inline std::atomic<int> OnTheirWay = 0;

private:
    Wire() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        _multi = curl_multi_init();
        // Started last, since the thread uses _multi at once.
        _thread = std::thread([this] { Run(); });
    }
    ~Wire() {
        _isEnding = true;
        curl_multi_wakeup(_multi);
        // The thread must have ended before _multi is cleaned up.
        _thread.join();
        curl_multi_cleanup(_multi);
        curl_global_cleanup();
    }

    void Run() {
        while (!_isEnding) {
            Begin();
            int running = 0;
            curl_multi_perform(_multi, &running);
            int left = 0;
            // The result goes to End by value: the message is no longer valid once End removes the
            // handle.
            while (const CURLMsg* message = curl_multi_info_read(_multi, &left))
                if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
            DropAbandoned();
            curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
        }
        for (const auto& transfer : _transfers) curl_multi_remove_handle(_multi, transfer->Handle());
        _transfers.clear();
    }
    void Begin() {
        std::vector<std::shared_ptr<Exchange>> begun;
        {
            // Held only for the swap, so Add does not wait while handles are set up.
            const std::lock_guard lock(_adding);
            begun.swap(_new);
        }
        for (std::shared_ptr<Exchange>& exchange : begun) {
            _transfers.push_back(std::make_unique<Transfer>(std::move(exchange)));
            curl_multi_add_handle(_multi, _transfers.back()->Handle());
        }
    }
    // The outcome is published before the count goes down, so whoever sees a count of zero finds
    // the finished requests done.
    void End(CURL* handle, CURLcode result) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(handle, CURLINFO_PRIVATE, &transfer);
        transfer->Finish(result);
        curl_multi_remove_handle(_multi, handle);
        std::erase_if(_transfers, [&](const auto& other) { return other.get() == transfer; });
        --OnTheirWay;
    }
    void DropAbandoned() {
        std::erase_if(_transfers, [&](const auto& transfer) {
            const bool isAbandoned = transfer->IsAbandoned();  // it may become so at any time: asked once
            if (isAbandoned) curl_multi_remove_handle(_multi, transfer->Handle()), --OnTheirWay;
            return isAbandoned;
        });
    }

    CURLM* _multi = nullptr;
    std::mutex _adding;
    std::vector<std::shared_ptr<Exchange>> _new;
    std::vector<std::unique_ptr<Transfer>> _transfers;
    std::atomic<bool> _isEnding = false;
    std::thread _thread;
};

// ---- servers inside the program ----

std::map<std::string, LocalServer::Handler, std::less<>>& LocalServers() {
    static std::map<std::string, LocalServer::Handler, std::less<>> servers;
    return servers;
}

// "a=1&b" gives a with "1" and b with an empty value. The std::min calls turn "not found" into the
// end of the text, so a last pair without & and a name without = need no case of their own.
FormFields ReadFields(std::string_view text) {
    FormFields fields;
    while (!text.empty()) {
        const size_t end = std::min(text.find('&'), text.size());
        const std::string_view pair = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        const size_t equals = std::min(pair.find('='), pair.size());
        fields.emplace_back(UnescapeFromAddress(pair.substr(0, equals)),
                            UnescapeFromAddress(pair.substr(std::min(equals + 1, pair.size()))));
    }
    return fields;
}

LocalServer::Question ReadQuestion(const Exchange& exchange) {
    std::string_view rest = exchange.Address;
    rest.remove_prefix(rest.find("://") + 3);
    rest.remove_prefix(std::min(rest.find_first_of("/?"), rest.size()));
    const size_t query = std::min(rest.find('?'), rest.size());
    return {exchange.Method, std::string(rest.substr(0, query)),
            ReadFields(rest.substr(std::min(query + 1, rest.size()))), ReadFields(exchange.Form),
            exchange.Limits.Token};
}

void AnswerLocally(Exchange& exchange) {
    // Cleared before the handler runs, so a further look at the outcome does not ask the server
    // again.
    exchange.LocalAt.reset();
    const auto server = LocalServers().find(HostOf(exchange.Address));
    LocalServer::Answer answer{0, {}};
    // The server is looked up anew here: one closed since the request was made gives "no
    // connection".
    const bool isReachable = Network::Pretend.value_or(true) && server != LocalServers().end();
    if (isReachable) answer = server->second(ReadQuestion(exchange));
    if (exchange.Method != "HEAD") exchange.Body = std::move(answer.Body);
    exchange.Finish(answer.Status, answer.Status == 0 ? "no connection" : "");
}

std::string WriteForm(const FormFields& form) {
    std::string text;
    for (const auto& [name, value] : form)
        text += (text.empty() ? "" : "&") + EscapeForAddress(name) + '=' + EscapeForAddress(value);
    return text;
}

// Local hosts are tested before the network, so the thread of Wire only starts with the first
// request that really goes out.
std::shared_ptr<Exchange> Ask(const char* method, std::string address, std::string form, HttpLimits limits) {
    const auto exchange = std::make_shared<Exchange>();
    exchange->Method = method;
    exchange->Address = std::move(address);
    exchange->Form = std::move(form);
    exchange->Limits = limits;
    if (!IsWebAddress(exchange->Address))
        exchange->Finish(0, "not a web address");
    else if (LocalServers().contains(HostOf(exchange->Address)))
        exchange->LocalAt = Time::RealNow() + LocalServer::Delay;
    else
        Wire::Get().Add(exchange);
    return exchange;
}

}  // namespace

HttpRequest::HttpRequest(std::shared_ptr<Exchange> exchange) : _exchange(std::move(exchange)) {}

// Only a transfer still on the network has to be called off. The wakeup lets the thread drop it
// soon instead of after the poll's timeout; until then the Transfer's own share keeps the Exchange
// alive.
HttpRequest::~HttpRequest() {
    if (!_exchange || _exchange->LocalAt || _exchange->Outcome != UnderWay) return;
    _exchange->IsAbandoned = true;
    Wire::Get().LookUp();
}

// The former request goes to the other side and is abandoned when that one is destroyed.
HttpRequest& HttpRequest::operator=(HttpRequest&& other) noexcept {
    std::swap(_exchange, other._exchange);
    return *this;
}

HttpRequest HttpRequest::Get(std::string address, HttpLimits limits) {
    return HttpRequest(Ask("GET", std::move(address), {}, limits));
}
HttpRequest HttpRequest::Head(std::string address, HttpLimits limits) {
    return HttpRequest(Ask("HEAD", std::move(address), {}, limits));
}
HttpRequest HttpRequest::Post(std::string address, const FormFields& form, HttpLimits limits) {
    return HttpRequest(Ask("POST", std::move(address), WriteForm(form), limits));
}

// Reads the static counter without Wire::Get, so asking does not start the thread. Requests to
// local servers are not counted.
bool HttpRequest::IsAnyOnItsWay() { return Wire::OnTheirWay > 0; }

// A local server is asked from in here once its time has come; without a look there is no answer.
// The acquire load pairs with the store in Finish.
HttpRequest::Result HttpRequest::Outcome() const {
    if (_exchange->LocalAt && Time::RealNow() >= *_exchange->LocalAt) AnswerLocally(*_exchange);
    return _exchange->Outcome.load(std::memory_order_acquire);
}

// IsDone comes first, since the network's thread may still be writing the fields.
int HttpRequest::Status() const { return IsDone() ? _exchange->Status : 0; }
const std::string& HttpRequest::Body() const {
    static const std::string None;
    return IsDone() ? _exchange->Body : None;
}
std::string HttpRequest::Error() const { return IsDone() ? _exchange->Error : ""; }

// The first match wins. A field with an empty value reads the same as a missing one.
std::string LocalServer::Question::Value(std::string_view name) const {
    for (const FormFields* fields : {&Query, &Form})
        for (const auto& [field, value] : *fields)
            if (field == name) return value;
    return {};
}

// A second handler for a host replaces the first, also for requests that still wait for their
// answer.
void LocalServer::Open(std::string host, Handler answer) {
    LocalServers().insert_or_assign(std::move(host), std::move(answer));
}
void LocalServer::Close(const std::string& host) { LocalServers().erase(host); }

}  // namespace engine
