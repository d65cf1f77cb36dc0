#pragma once

#include <string>

namespace server {

struct HttpRequest {
    bool isPost = false;
    std::string path;  // without the query
    std::string token; // of the bearer
    std::string body;
};

// The body of an answer is JSON.
struct HttpReply {
    int status = 200;
    std::string body = "{}";
};

} // namespace server
