#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Percent-encodes a key or a value of a query: everything but letters, digits and "-_.~".
std::string EscapeQuery(std::string_view text);
/// The same for a path, whose slashes stay.
std::string EscapePath(std::string_view path);

/// Whether the address names this machine: localhost, 127.x.x.x or [::1].
bool IsLoopback(std::string_view address);

/// Whether the address may be asked: https, a local file, and plain http on this machine only.
bool IsSafeAddress(std::string_view address);

/// Whether a way leads from this machine to where the address might be; what runs on this machine is always reached. It
/// tells nothing of the server.
bool IsReachable(std::string_view address);
/// For tests: pulls the plug of this program, or puts it back.
void Unplug(bool unplugged);

}  // namespace engine
