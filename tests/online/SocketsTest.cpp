/*
 * Plays the server to the game's network code over a loopback socket and checks both directions
 * byte by byte. The fixture listens on a free port, registers handlers that turn connect, close
 * and receive events into strings in said, and then connects the Default channel. From there a
 * test writes raw frames to peer and waits for said to fill, or sends through sockets and reads
 * what arrives at peer. Waits run the game's frames through app.FrameUntil, and said has to be
 * cleared before the next event is awaited. The last test needs no connection and checks the
 * protobuf encoding alone.
 */
#include <asio.hpp>

#include "ExternalMessage.pb.h"
#include "NetLogin.pb.h"
#include "ZorvGameBase.pb.h"
#include "boot/events/MessengerInfo.h"
#include "online/OnlineTest.h"
#include "online/sockets/NetConnectorComponent.h"
#include "runtime/constants/EventNames.h"

using asio::ip::tcp;
using runtime::EventName;
using runtime::GameEntry;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using namespace std::string_literals;

namespace {

std::string Hex(const std::string& bytes) {
    const std::vector<std::uint8_t> numbers(bytes.begin(), bytes.end());
    return runtime::ByteUtils::ToHex(numbers);
}

// The length comes first, highest byte in front, and doesn't count its own four bytes. An empty
// body gives four zero bytes, the same as a heartbeat.
std::string Frame(const std::string& body) {
    std::array<std::uint8_t, 4> length{};
    runtime::ByteUtils::WriteToJava(length, 0, static_cast<std::int32_t>(body.size()));
    return std::string(length.begin(), length.end()) + body;
}

std::string Command(const std::string& data, int status = 0, int code = 1) {
    pb::message::ExternalMessage message;
    message.set_cmdcode(code);
    message.set_cmdmerge(65536);
    message.set_responsestatus(status);
    message.set_validmsg(status ? "Go away" : "");
    message.set_data(data);
    return message.SerializeAsString();
}

/// The game at one end of a real connection, the test at the other.
class SocketsTest : public OnlineTest {
protected:
    SocketsTest() {
        // Both events put the channel's name into said, so a connect looks like a close there; a
        // test has to know which one it is waiting for.
        for (const boot::EventId event : {EventName::EVENT_CS_NET_CONNECTED, EventName::EVENT_CS_NET_CLOSE}) {
            GameEntry::Messenger().RegisterEvent(
                event, engine::On([this](const engine::Value& sender) {
                    said.push_back(sender.As<boot::MessengerInfo>()->param1.As<std::string>());
                }));
        }
        GameEntry::Messenger().RegisterEvent(
            EventName::EVENT_CS_NET_RECEIVE, engine::On([this](const engine::Value& sender) {
                const auto info = sender.As<boot::MessengerInfo>();
                said.push_back(fmt::format("{} {}", info->param1.As<int>(), info->param2.As<std::string>()));
                return sender;  // it goes back to its pool once all the same
            }));
        // The handlers must stand before this, or Connect() would miss the event it waits for.
        sockets.CreateTcpNetworkChannel("Default");
        Connect();
    }

    void Connect() {
        sockets.Connect("127.0.0.1", acceptor.local_endpoint().port(), "Default");
        // Blocks without running frames, so sockets.Connect() has to start the connection by
        // itself; the event that reports it comes with the frames below.
        peer = acceptor.accept();
        app.FrameUntil([&] { return !said.empty(); }, 1000);
        EXPECT_THAT(said, ElementsAre("Default"));
        said.clear();
    }
    void Write(const std::string& bytes) { asio::write(peer, asio::buffer(bytes)); }
    /// What the game has sent, in hexadecimal digits.
    std::string Read(std::size_t length) {
        std::string bytes(length, 0);
        app.FrameUntil([&] { return peer.available() >= length; }, 1000);
        asio::read(peer, asio::buffer(bytes));
        // Nothing may follow: a frame sent twice or a stray heartbeat would show here.
        EXPECT_EQ(peer.available(), 0u);
        return Hex(bytes);
    }
    bool IsOpen() const { return GameEntry::Network().GetNetworkChannel("Default")->IsConnected(); }

    // Declared before acceptor and peer, which are built on it. Port 0 lets the system pick a free
    // port, and Connect() asks the acceptor which one it is.
    asio::io_context io;
    tcp::acceptor acceptor{io, {asio::ip::address_v4::loopback(), 0}};
    tcp::socket peer{io};
    online::NetConnectorComponent& sockets = runtime::CustomGameEntry::Get<online::NetConnectorComponent>();
};

}  // namespace

TEST_F(SocketsTest, FramesAreWhatTheServerExpects) {
    sockets.Send("Default", 65536, "\x0A\x01\x61");
    // 0000000B is the length 11, 0801 the command code 1, 18808004 the id 65536 as a varint, and
    // 3203 announces the three bytes of data.
    EXPECT_EQ(Read(15), "0000000B08011880800432030A0161");
    NetLogin::NetUserLoginInfoReq login;
    login.set_szaccount("a");
    sockets.Send(65536, login, "Default");
    EXPECT_EQ(Read(15), "0000000B08011880800432030A0161");
    // Empty data leaves out its field altogether, so the body shrinks from 11 bytes to 6.
    sockets.Send("Default", 65536, "");
    EXPECT_EQ(Read(10), "00000006080118808004");
    sockets.SetHeartBeatInterval("Default", 2);
    EXPECT_EQ(Read(4), "00000000");
    // The log splits an id into its upper and lower 16 bits: 65536 shows as 1_0, and the id 1 sent
    // to Nobody below would show as 0_1.
    EXPECT_THAT(log, HasSubstr("发送1_0消息Id:65536"));

    EXPECT_EQ(&sockets.CreateTcpNetworkChannel("Default"), GameEntry::Network().GetNetworkChannel("Default"));
    sockets.Send("Nobody", 1, "");
    EXPECT_THAT(log, testing::AllOf(HasSubstr("channelName:Nobody,is null"), Not(HasSubstr("发送0_1消息"))));
    EXPECT_THROW(sockets.Connect("localhost", 80, "Default"), engine::Error);
    EXPECT_TRUE(IsOpen());
}

TEST_F(SocketsTest, WhatIsSentTooEarlyIsLostButNotTheConnection) {
    sockets.Close("Default");
    app.FrameUntil([&] { return !said.empty(); }, 1000);
    said.clear();
    sockets.Connect("127.0.0.1", acceptor.local_endpoint().port(), "Default");
    // No frame has run since Connect(), so this send fails and is logged. The text isn't kept for
    // later either: Read(10) at the end finds the next frame alone.
    sockets.Send("Default", 65536, "early");
    peer = acceptor.accept();
    app.FrameUntil([&] { return !said.empty(); }, 1000);
    EXPECT_TRUE(IsOpen());
    EXPECT_THAT(log, HasSubstr("error code is 'SendError'"));
    sockets.Send("Default", 65536, "");
    EXPECT_EQ(Read(10), "00000006080118808004");
}

TEST_F(SocketsTest, FramesMayBeCutAnywhere) {
    const std::string two = Frame(Command("one")) + Frame("") + Frame(Command("two"));
    // Cuts at 0 and at the full size are included, so the whole also arrives in one piece. The
    // frames run between the two writes let the game take in the first part alone. The empty frame
    // in the middle must leave no trace in said.
    for (std::size_t cut = 0; cut <= two.size(); ++cut) {
        SCOPED_TRACE(cut);
        said.clear();
        Write(two.substr(0, cut));
        Frames(2);
        Write(two.substr(cut));
        app.FrameUntil([&] { return said.size() >= 2; }, 1000);
        ASSERT_THAT(said, ElementsAre("65536 one", "65536 two"));
    }
}

TEST_F(SocketsTest, ManyAtOnceAreSpreadOverFrames) {
    constexpr std::size_t Many = 1000;
    std::string all;
    for (std::size_t i = 0; i < Many; ++i) all += Frame(Command("x"));
    Write(all);
    // Stops at the first game frame that delivers anything. Fewer than 1000 by then means that one
    // frame doesn't work off the whole backlog; the wait after it shows that none is lost.
    app.FrameUntil([&] { return !said.empty(); }, 1000);
    EXPECT_LT(said.size(), Many);
    EXPECT_TRUE(app.FrameUntil([&] { return said.size() == Many; }, 1000));
}

TEST_F(SocketsTest, WhatIsNoCommandDisturbsNobody) {
    // 0x38 is the tag of field 7 as a varint, and 0x07 its value.
    const std::string unknown = Command("it") + "\x38\x07";  // a field that came later
    // In turn an error status, a command code of 0, a varint that doesn't end, and a field that
    // announces 127 bytes but brings none. They are sent before the good command, so once that is
    // delivered they have been dealt with too.
    for (const std::string& body : {Command("x", -1), Command("x", 0, 0), "\xFF\xFF\xFF"s, "\x0A\x7F"s})
        Write(Frame(body));
    Write(Frame(unknown));
    app.FrameUntil([&] { return !said.empty(); }, 1000);
    EXPECT_THAT(said, ElementsAre("65536 it"));
    EXPECT_THAT(log, HasSubstr("收到错误消息 ResponseStatus:-1,ValidMsg:Go away"));
    EXPECT_TRUE(IsOpen());
}

TEST_F(SocketsTest, TheChannelClosesWhenNothingSensibleCanCome) {
    // The length is signed with its highest byte first: 80 00 00 00 is negative, 7F 00 00 00 is
    // 2130706432. The s suffix keeps the zero bytes, at which a plain literal would be cut.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"a length below 0", [&] { Write("\x80\0\0\0"s); }},
        {"a length beyond all", [&] { Write("\x7F\0\0\0"s); }},
        {"the other end closes in the middle of a frame",
         [&] {
             Write(Frame(Command("half")).substr(0, 7));
             peer.close();
         }},
        {"nobody answers", [&] { sockets.SetHeartBeatInterval("Default", 1); }},
        {"the game has had enough", [&] { sockets.Close("Default"); }},
    };
    for (const auto& [what, end] : cases) {
        SCOPED_TRACE(what);
        said.clear();
        end();
        EXPECT_TRUE(app.FrameUntil([&] { return !said.empty(); }, 1000));
        EXPECT_THAT(said, ElementsAre("Default"));
        EXPECT_FALSE(IsOpen());
        // Connect() waits until said isn't empty, so a close event left in it would end that wait
        // at once.
        said.clear();
        Connect();
    }
}

TEST(MessagesTest, AreWrittenAsOthersWriteThem) {
    using namespace pb::message;
    const auto write = [](auto message, auto fill) {
        fill(message);
        return Hex(message.SerializeAsString());
    };
    // Zigzag coding turns -2 into 3; 20 is the tag of field 4.
    EXPECT_EQ(write(ExternalMessage(), [](auto& m) { m.set_responsestatus(-2); }), "2003");
    // This field is a plain varint, so a negative value is extended to 64 bits and takes ten
    // bytes.
    EXPECT_EQ(write(ExternalMessage(), [](auto& m) { m.set_cmdmerge(-65536); }), "188080FCFFFFFFFFFFFF01");
    // Numbers are packed behind one tag and one length, here 1 as 02 and -1 as 01, while the
    // strings below repeat the tag for each value.
    EXPECT_EQ(write(IntValueList(), [](auto& m) { m.add_values(1), m.add_values(-1); }), "0A020201");
    EXPECT_EQ(write(BoolValueList(), [](auto& m) { m.add_values(true), m.add_values(false); }), "0A020100");
    EXPECT_EQ(write(StringValueList(), [](auto& m) { m.add_values("a"), m.add_values("b"); }), "0A01610A0162");
    EXPECT_EQ(write(NetLogin::NetCreateRoleReq(), [](auto& m) { m.set_nprofessionid(3); }), "1803");
    // A message that is set but empty still writes its tag and a length of 0.
    EXPECT_EQ(write(NetLogin::NetGSRoleItemInfo(), [](auto& m) { m.mutable_stbaseinfo(); }), "0A00");
    EXPECT_EQ(write(ZorvGameBase::NetRoleBaseInfo(), [](auto& m) { m.set_ullroleguid(~0ull); }),
              "08FFFFFFFFFFFFFFFFFF01");
    EXPECT_EQ(write(ZorvGameBase::PacketHeader(),
                    [](auto& m) {
                        m.set_packettype(ZorvGameBase::ServerToClient);
                        m.set_id(1);
                        m.set_isvalid(true);
                    }),
              "080210012001");
}
