#pragma once

#include <functional>
#include <string>

#include "base/Module.h"
#include "base/Observer.h"
#include "host/Http.h"
#include "net/JsonRecord.h"

namespace korvalt {

// What the login server says to a request: a code in "ret", and a few values beside it.
class LoginAnswer : public JsonRecord {
public:
    static constexpr int noAnswer = 2, unknownIdentity = 11;
    static constexpr std::size_t longestOpenid = 512;

    explicit LoginAnswer(std::string json) : JsonRecord(json), json_(std::move(json)) {}

    // An openid too long for an address couldn't be used in requests, so such an answer counts as none.
    int code() const { return text("openid").size() <= longestOpenid ? number("ret", noAnswer) : noAnswer; }
    bool succeeded() const { return code() == 0 || code() == 1; }
    const std::string& json() const { return json_; }

private:
    std::string json_;
};

// Speaks to the login server, which knows accounts and roles and where their game servers are.
class LoginRequests {
public:
    using Get = std::function<Subscription(const std::string& address, const host::Query& query,
                                           std::function<void(const std::string&)> answered)>;
    explicit LoginRequests(Get get = host::httpGet) : get_(std::move(get)) {}

    // Asks for "login.game" and the like. Letting go of the subscription gives the request up.
    Subscription ask(const std::string& request, const host::Query& query,
                     std::function<void(const LoginAnswer&)> answered) const;

private:
    Get get_;
};

inline constinit Module<LoginRequests> LoginServer;

}  // namespace korvalt
