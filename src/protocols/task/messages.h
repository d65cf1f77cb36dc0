#pragma once

#include "protocols/packet.h"

// Tasks.
namespace task {

enum : protocols::TypeId {
    STaskChangeType = 701,
};

struct TaskInfo {
    int taskId = 0; // ctask
    bool finished = false;
    PROTOCOL_FIELDS(taskId, finished)
};

struct STaskChange {
    std::vector<TaskInfo> taskInfo;
    PROTOCOL_MESSAGE(STaskChange, taskInfo)
};

protocols::Factory factory();

} // namespace task
