/*
 * Percent-encodes text for addresses and judges what an address points to. The judgements take the
 * scheme or the host from libcurl's own parser through Part, which gives lower-case text, or empty
 * text for an address it can't read; empty text matches neither an allowed scheme nor a loopback
 * host. IsReachable also asks the system for a route, unless the flag that Unplug sets has
 * answered first.
 */
#include "engine/net/Address.h"

#include <curl/curl.h>

#include <algorithm>
#include <asio.hpp>
#include <memory>

namespace engine {

namespace {

// Works byte by byte, so a UTF-8 letter outside ASCII becomes several groups. A space, 0x20,
// becomes "%20": 0x20 >> 4 is 2 and 0x20 & 15 is 0.
std::string Escape(std::string_view text, std::string_view kept) {
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string escaped;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        const bool plain = (byte >= '0' && byte <= '9') || (byte >= 'A' && byte <= 'Z') || (byte >= 'a' && byte <= 'z');
        if (plain || kept.find(c) != std::string_view::npos) {
            escaped += c;
        } else {
            escaped += '%';
            escaped += digits[byte >> 4];
            escaped += digits[byte & 15];
        }
    }
    return escaped;
}

/// One part of an address as the client itself reads it, so that both always mean the same host.
std::string Part(std::string_view address, CURLUPart part) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), &curl_url_cleanup);
    char* text = nullptr;
    if (curl_url_set(parsed.get(), CURLUPART_URL, std::string(address).c_str(), 0) != CURLUE_OK ||
        curl_url_get(parsed.get(), part, &text, 0) != CURLUE_OK) {
        return {};
    }
    std::string found(text);
    curl_free(text);
    std::transform(found.begin(), found.end(), found.begin(), [](unsigned char c) { return std::tolower(c); });
    return found;
}

bool IsUnplugged = false;

/// Whether a way leads from this machine to a numeric address. Nothing is sent.
bool HasWayTo(const std::string& host) {
    asio::error_code wrong;
    const auto place = asio::ip::make_address(host, wrong);
    if (wrong) return false;
    asio::io_context io;
    asio::ip::udp::socket socket(io);
    // For UDP this fixes the peer and looks up a route, so it fails at once when there is none.
    socket.connect({place, 9}, wrong);
    return !wrong;
}

/// Anywhere out there: these stand for all others in documents.
constexpr const char* Anywhere[] = {"192.0.2.1", "2001:db8::1"};

}  // namespace

std::string EscapeQuery(std::string_view text) {
    return Escape(text, "-_.~");
}
std::string EscapePath(std::string_view path) {
    return Escape(path, "-_.~/");
}

bool IsLoopback(std::string_view address) {
    const std::string host = Part(address, CURLUPART_HOST);
    if (host == "localhost" || host == "[::1]") return true;
    // The second test turns away names such as "127.example", which begin alike but aren't
    // numeric.
    return host.starts_with("127.") && host.find_first_not_of("0123456789.") == std::string::npos;
}

bool IsSafeAddress(std::string_view address) {
    const std::string scheme = Part(address, CURLUPART_SCHEME);
    return scheme == "https" || scheme == "file" || (scheme == "http" && IsLoopback(address));
}

bool IsReachable(std::string_view address) {
    if (IsUnplugged) return false;
    std::string host = Part(address, CURLUPART_HOST);
    // libcurl gives an IPv6 host in brackets, asio reads it without them.
    std::erase_if(host, [](char c) { return c == '[' || c == ']'; });
    // A host name isn't numeric, so HasWayTo refuses it and the addresses in Anywhere decide.
    return IsLoopback(address) || HasWayTo(host) || std::ranges::any_of(Anywhere, HasWayTo);
}
void Unplug(bool unplugged) {
    IsUnplugged = unplugged;
}

}  // namespace engine
