#pragma once

#include "server/http/request.h"

// The data files that a client downloads: server list, notices and activity control.
namespace server {

std::string serverList(int gatePort, int httpPort);

HttpReply serveFile(std::string_view path, int gatePort, int httpPort);

} // namespace server
