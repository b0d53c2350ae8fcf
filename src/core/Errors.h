#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

namespace core {

/// The place where a call stands in the source. (clang 14 lacks what std::source_location needs.)
struct SourceLocation {
    const char* file;
    int line;
    const char* function;

    static constexpr SourceLocation Current(const char* file = __builtin_FILE(), int line = __builtin_LINE(),
                                            const char* function = __builtin_FUNCTION()) {
        return {file, line, function};
    }
};

/// The base of the game's own errors; remembers where it was thrown.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message, SourceLocation where = SourceLocation::Current())
        : std::runtime_error(message), _where(where) {}

    const SourceLocation& Where() const { return _where; }

private:
    SourceLocation _where;
};

/// A wrong argument; the message ends with the parameter's name when one is given.
class ArgumentError : public Error {
public:
    explicit ArgumentError(const std::string& message, std::string_view parameter = {},
                           SourceLocation where = SourceLocation::Current())
        : Error(parameter.empty() ? message : message + " (parameter '" + std::string(parameter) + "')", where) {}
};

class ArgumentOutOfRangeError : public ArgumentError {
    using ArgumentError::ArgumentError;
};

class DuplicateKeyError : public ArgumentError {
    using ArgumentError::ArgumentError;
};

class KeyNotFoundError : public Error {
    using Error::Error;
};

/// The call is right but not now: a changed collection, a disposed service, a missing binding.
class InvalidOperationError : public Error {
    using Error::Error;
};

class NotSupportedError : public Error {
    using Error::Error;
};

/// Text or bytes from outside that are not what they should be.
class FormatError : public Error {
    using Error::Error;
};

/// A word or number that names nothing here, though it may in another version.
class UnknownNameError : public FormatError {
    using FormatError::FormatError;
};

class EndOfStreamError : public FormatError {
    using FormatError::FormatError;
};

class TimeoutError : public Error {
    using Error::Error;
};

} // namespace core
