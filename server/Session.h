#pragma once

#include <functional>
#include <string>

#include "server/Network.h"
#include "server/player.pb.h"

namespace korvalt::server {

class Server;

// One client in the game: knows who it is, answers it, and tells it what has changed.
class Session final : public Caller {
public:
    Session(Server& server, Line& line) : server_(server), line_(line) {}
    ~Session() override;

    void hearText(std::string_view text) override;
    void hear(std::uint16_t id, std::string_view payload) override;
    bool isKnown() const override { return player_ != nullptr; }

    // Has been told how things stand, and is told of changes.
    bool isInGame() const { return inGame_; }
    void tellChanges();
    // What is no part of the state; once the client is in the game.
    void tell(const google::protobuf::Message& news);
    // And hears nothing more.
    void hangUp();

private:
    void tellAll();
    void tellAgain(const pb::SceRequestSync& request);
    void tellLatestChat();
    void tellChat();
    void tell(const google::protobuf::Message* before, const google::protobuf::Message& after);
    void send(const google::protobuf::Message& message);

    Server& server_;
    Line& line_;
    Player* player_ = nullptr;  // until the client has said who it is
    bool inGame_ = false;
    Player told_;                // what the client knows
    std::int64_t lastLine_ = 0;  // of the chat
};

}  // namespace korvalt::server
