#pragma once

#include <fmt/core.h>

#include <atomic>
#include <string>
#include <string_view>
#include <vector>

// The developer's log: one line with the facts, never a password, a token or a key.

enum class LogLevel { Trace, Info, Warning, Error };

void writeLog(LogLevel level, std::string_view line);

// Switches the trace of `logPrintf` on or off; it starts off.
void enablePrint(bool enabled);
inline std::atomic<bool> gTracing = false;
// Inline, because the rules ask it in their innermost loop.
inline bool debugPrintEnabled()
{
    return gTracing.load(std::memory_order_relaxed);
}

template <class... Args>
void logPrintf(fmt::format_string<Args...> text, Args&&... args)
{
    if (debugPrintEnabled())
        writeLog(LogLevel::Trace, fmt::format(text, std::forward<Args>(args)...));
}

template <class... Args>
void logInfo(fmt::format_string<Args...> text, Args&&... args)
{
    writeLog(LogLevel::Info, fmt::format(text, std::forward<Args>(args)...));
}

template <class... Args>
void logWarning(fmt::format_string<Args...> text, Args&&... args)
{
    writeLog(LogLevel::Warning, fmt::format(text, std::forward<Args>(args)...));
}

template <class... Args>
void logError(fmt::format_string<Args...> text, Args&&... args)
{
    writeLog(LogLevel::Error, fmt::format(text, std::forward<Args>(args)...));
}

// For a programmer's mistake that would repeat with every call: each text is written once.
void logWarningOnce(std::string line);

// While it lives, log lines are collected here and not printed.
class LogCapture {
public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    const std::vector<std::string>& lines() const;
    // The warnings and errors among the lines.
    const std::vector<std::string>& problems() const;
    bool contains(std::string_view part) const;

private:
    class Sink;
    Sink* mSink;
};
