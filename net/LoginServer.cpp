/*
 * Puts the request's name behind the configured login address, fetches it, and hands the reply
 * text on as a LoginAnswer.
 */
#include "net/LoginServer.h"

#include "host/Settings.h"

namespace korvalt {

Subscription LoginRequests::ask(const std::string& request, const host::Query& query,
                                std::function<void(const LoginAnswer&)> answered) const {
    return get_(host::settings().loginUrl + request, query,
                [answered = std::move(answered)](const std::string& text) { answered(LoginAnswer(text)); });
}

}  // namespace korvalt
