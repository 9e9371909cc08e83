#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Language.h"

namespace korvalt {

// What a box says, by one key of the languages:
//     KV_DISMISS          He leaves your service, and takes {1} medals with him.
//     KV_DISMISS.title    Dismiss {2}?
//     KV_DISMISS.ok       Dismiss
//     KV_DISMISS.cancel   Keep
// A question has at least the first three; for a box that asks nothing, the first is enough. {"KV_DISMISS",
// medals, name} fills the places in all of them. A value may also be a function, for example for a price that
// falls: it is called again while the box is open. A text that is no key is shown as it stands.
class BoxText {
public:
    template <std::convertible_to<std::string_view> Key, class... Arguments>
    BoxText(const Key& key, Arguments... arguments) : key_(std::string_view(key)) {
        (add(std::move(arguments)), ...);
    }

    const std::string& key() const { return key_; }
    std::string sentence() const;
    // "title", "ok" or "cancel"; the other text where the languages have none.
    std::string part(std::string_view name, std::string_view otherwise) const;
    // Whether the text may change while the box is open.
    bool follows() const { return follows_; }

private:
    template <class Argument>
    void add(Argument argument) {
        if constexpr (std::invocable<const Argument&>) {
            follows_ = true;
            arguments_.push_back([=] { return TextArgument(argument()); });
        } else {
            arguments_.push_back([text = TextArgument(argument)] { return text; });
        }
    }
    std::string filled(std::string pattern) const;

    std::string key_;
    std::vector<std::function<std::string()>> arguments_;
    bool follows_ = false;
};

}  // namespace korvalt
