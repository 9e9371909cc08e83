/*
 * Joins frames into messages, copying a payload only when it spans several frames.
 */
#include "net/FrameReader.h"

namespace korvalt {
namespace {

std::uint16_t number(std::string_view bytes) {
    // High byte first: 1 and 2 give 258. Without the unsigned casts, bytes from 128 up could turn
    // negative.
    return static_cast<std::uint16_t>(static_cast<unsigned char>(bytes[0]) << 8 |
                                      static_cast<unsigned char>(bytes[1]));
}

}  // namespace

std::optional<FrameReader::Message> FrameReader::read(std::string_view frame) {
    if (!gathering_) {
        if (frame.size() < 4) return std::nullopt;
        id_ = number(frame);
        length_ = number(frame.substr(2));
        frame.remove_prefix(4);
        if (frame.size() >= length_) return Message{id_, frame.substr(0, length_)};
        gathering_ = true;
        payload_.clear();
        payload_.reserve(length_);
    }
    // Takes only what is missing: of 10 bytes with 6 gathered, 4 more, whatever else the frame
    // holds.
    payload_.append(frame.substr(0, length_ - payload_.size()));
    if (payload_.size() < length_) return std::nullopt;
    gathering_ = false;
    return Message{id_, payload_};
}

}  // namespace korvalt
