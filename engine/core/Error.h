#pragma once

#include <stdexcept>
#include <string>

namespace engine {

/// What goes wrong in the game and can be told to a person. Everything that throws on purpose throws this.
class Error : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// This device can't keep a file: its disk is full, or the folder can't be written.
class WriteError : public Error {
public:
    using Error::Error;
};

/// An operation that its object can't do in its present state. The event bus logs it and goes on with the next
/// handler; every other error leaves the send.
class InvalidOperation : public Error {
public:
    using Error::Error;
};

/// The end of a wait whose scope was left or whose token fired. Not an error, and no std::exception either, so that
/// `catch (const std::exception&)` lets it pass: it ends the flow, and whoever awaits that flow, without a log line.
struct Cancelled {};

}  // namespace engine
