#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

namespace core {

/// The location of a call in the source code. (clang 14 doesn't support std::source_location.)
struct SourceLocation {
    const char* file;
    int line;
    const char* function;

    static constexpr SourceLocation Current(const char* file = __builtin_FILE(), int line = __builtin_LINE(),
                                            const char* function = __builtin_FUNCTION()) {
        return {file, line, function};
    }
};

/// The base class of the game's own errors. Stores where the error was thrown.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message, SourceLocation where = SourceLocation::Current())
        : std::runtime_error(message), _where(where) {}

    const SourceLocation& Where() const { return _where; }

private:
    SourceLocation _where;
};

/// An invalid argument. The message ends with the parameter's name if one is given.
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

/// A call that is valid in general, but not in the current state: after disposal, without a binding, or while iterating
/// over a collection that has changed.
class InvalidOperationError : public Error {
    using Error::Error;
};

class NotSupportedError : public Error {
    using Error::Error;
};

/// Malformed text or bytes from outside, e.g. from a file.
class FormatError : public Error {
    using Error::Error;
};

/// An unknown name or number, which may be valid in another version of the game.
class UnknownNameError : public FormatError {
    using FormatError::FormatError;
};

class EndOfStreamError : public FormatError {
    using FormatError::FormatError;
};

} // namespace core
