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

    // Whether the client has got the whole state, and is now told of changes.
    bool isInGame() const { return inGame_; }
    void tellChanges();
    // Sends something that is no part of the state, if the client is in the game.
    void tell(const google::protobuf::Message& news);
    // Ends the connection, and ignores whatever still comes.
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
    Player* player_ = nullptr;  // null until the client has said who it is
    bool inGame_ = false;
    Player told_;                // what the client knows
    std::int64_t lastLine_ = 0;  // the last line of the chat that it has got
};

}  // namespace korvalt::server
