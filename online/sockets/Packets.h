#pragma once

#include <string>

#include "engine/net/NetworkComponent.h"

namespace online {

/// What goes over a socket: the bytes of one frame's body, an `ExternalMessage`. Whoever hands one out has filled it.
class PacketBase : public engine::Packet {
public:
    std::string protoBody;

    void Clear() override {}
};

/// From the client to the server.
class CSProtoPacket : public PacketBase {
public:
    int Id() const override { return 1; }
};

/// From the server to the client.
class SCProtoPacket : public PacketBase {
public:
    static constexpr int Number = 2;
    int Id() const override { return Number; }
};

}  // namespace online
