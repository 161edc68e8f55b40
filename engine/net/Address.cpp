#include "engine/net/Address.h"

#include <curl/curl.h>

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

}  // namespace

std::string EscapeQuery(std::string_view text) { return Escape(text, "-_.~"); }
std::string EscapePath(std::string_view path) { return Escape(path, "-_.~/"); }

bool IsLoopback(std::string_view address) {
    const std::string host = Part(address, CURLUPART_HOST);
    if (host == "localhost" || host == "[::1]") return true;
    return host.starts_with("127.") && host.find_first_not_of("0123456789.") == std::string::npos;
}

bool IsSafeAddress(std::string_view address) {
    const std::string scheme = Part(address, CURLUPART_SCHEME);
    return scheme == "https" || scheme == "file" || (scheme == "http" && IsLoopback(address));
}

}  // namespace engine
