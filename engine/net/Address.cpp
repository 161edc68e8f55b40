#include "engine/net/Address.h"

#include <curl/curl.h>
#if defined(__linux__) || defined(__APPLE__)
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>
#endif

#include <algorithm>
#include <memory>

namespace engine {

namespace {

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

/// Whether any way leads out of this machine.
bool HasConnection() {
#if defined(__linux__) || defined(__APPLE__)
    ifaddrs* first = nullptr;
    if (getifaddrs(&first)) return true;  // then the request itself will tell
    bool found = false;
    for (const ifaddrs* each = first; each; each = each->ifa_next) {
        const bool runs = (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK);
        const int family = each->ifa_addr ? each->ifa_addr->sa_family : AF_UNSPEC;
        found |= runs && (family == AF_INET || family == AF_INET6);
    }
    freeifaddrs(first);
    return found;
#else
    return true;
#endif
}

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
    return host.starts_with("127.") && host.find_first_not_of("0123456789.") == std::string::npos;
}

bool IsSafeAddress(std::string_view address) {
    const std::string scheme = Part(address, CURLUPART_SCHEME);
    return scheme == "https" || scheme == "file" || (scheme == "http" && IsLoopback(address));
}

bool IsReachable(std::string_view address) {
    return !IsUnplugged && (IsLoopback(address) || HasConnection());
}
void Unplug(bool unplugged) {
    IsUnplugged = unplugged;
}

}  // namespace engine
