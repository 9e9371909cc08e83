#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace korvalt {

// Puts the server's frames together to messages. A message begins its first frame with its id and the length
// of its payload, two bytes each; what doesn't fit follows in frames without such a beginning.
class FrameReader {
public:
    struct Message {
        std::uint16_t id;
        std::string_view payload;  // lasts until the next call, and no longer than the frame
    };

    // The message that this frame completes. A first frame too short for an id and a length is dropped.
    std::optional<Message> read(std::string_view frame);

private:
    bool gathering_ = false;
    std::uint16_t id_ = 0;
    std::size_t length_ = 0;
    std::string payload_;
};

}  // namespace korvalt
