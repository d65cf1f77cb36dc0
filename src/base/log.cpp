/*
 * Sends log lines to spdlog's default logger, keeps repeated warnings to one, and lets a
 * LogCapture collect what is logged during its life. The capture swaps its own sink in for the
 * logger's and puts the old ones back at its end.
 */
#include "base/log.h"

#include <spdlog/sinks/base_sink.h>
#include <spdlog/spdlog.h>

#include <algorithm>
#include <mutex>
#include <set>

namespace {

struct Warned {
    std::mutex mutex;
    std::set<std::string> lines;
};

Warned& warned()
{
    // Made at the first call, so it is ready even for a warning during static initialisation.
    static Warned all;
    return all;
}

} // namespace

void writeLog(LogLevel level, std::string_view line)
{
    // Indexed by the level's number, so the order must follow LogLevel.
    constexpr spdlog::level::level_enum kLevels[] = {spdlog::level::debug, spdlog::level::info,
                                                     spdlog::level::warn, spdlog::level::err};
    spdlog::default_logger_raw()->log(kLevels[static_cast<int>(level)], line);
}

void logWarningOnce(std::string line)
{
    const std::lock_guard lock(warned().mutex);
    // The set keeps the moved line, so the log is written from the entry.
    if (const auto [entry, isNew] = warned().lines.insert(std::move(line)); isNew)
        writeLog(LogLevel::Warning, *entry);
}

void enablePrint(bool enabled)
{
    gTracing = enabled;
    spdlog::set_level(enabled ? spdlog::level::debug : spdlog::level::info);
}

class LogCapture::Sink : public spdlog::sinks::base_sink<std::mutex> {
public:
    std::vector<std::string> lines;
    std::vector<std::string> problems;
    std::vector<spdlog::sink_ptr> replaced;

private:
    void sink_it_(const spdlog::details::log_msg& message) override
    {
        lines.emplace_back(message.payload.begin(), message.payload.end());
        if (message.level >= spdlog::level::warn)
            problems.push_back(lines.back());
    }
    void flush_() override {}
};

LogCapture::LogCapture()
{
    auto sink = std::make_shared<Sink>();
    // A bare pointer, since the logger owns the sink from the next statement on.
    mSink = sink.get();
    mSink->replaced = std::exchange(spdlog::default_logger_raw()->sinks(), {sink});
    // A capture must also see the mistakes that were reported before it began.
    const std::lock_guard lock(warned().mutex);
    warned().lines.clear();
}

LogCapture::~LogCapture()
{
    // Moved out first: the assignment below lets go of the sink, and the list must not be
    // destroyed with it while being read.
    auto replaced = std::move(mSink->replaced);
    spdlog::default_logger_raw()->sinks() = std::move(replaced);
}

const std::vector<std::string>& LogCapture::lines() const
{
    return mSink->lines;
}

const std::vector<std::string>& LogCapture::problems() const
{
    return mSink->problems;
}

bool LogCapture::contains(std::string_view part) const
{
    return std::ranges::any_of(
        lines(), [&](const std::string& line) { return line.find(part) != std::string::npos; });
}
