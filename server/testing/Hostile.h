#pragma once

#include <memory>
#include <random>
#include <string>
#include <vector>

#include "protocol/Messages.h"
#include "server/World.h"

namespace korvalt::server {

// Makes random requests, like somebody who knows what there is in the game. Half of them may well be allowed;
// in the others, some numbers and texts are at their limits.
class Hostile {
public:
    using Message = google::protobuf::Message;
    using Field = google::protobuf::FieldDescriptor;

    explicit Hostile(const World& world, unsigned luck = 1) : world_(world), random_(luck) {}

    std::unique_ptr<Message> request(const Player& player);

    int below(std::size_t limit) { return static_cast<int>(random_() % limit); }
    const auto& any(const auto& list) { return *std::next(std::begin(list), below(std::size(list))); }

private:
    void fill(Message& message);
    int number(const Field& field, const Message* thing);
    std::string text(const Field& field, const Message* thing);

    const World& world_;
    std::mt19937 random_;
    // Of the request:
    bool isFair_ = false;
    const Player *player_ = nullptr, *target_ = nullptr;
    std::vector<std::vector<const Message*>> things_;  // what it may be about, by kind
};

}  // namespace korvalt::server
