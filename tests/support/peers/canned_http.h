#pragma once

#include "support/peers/socket.h"

#include <list>
#include <vector>

// An HTTP service that notes every request and gives all of them the same answer.
class CannedHttp {
public:
    struct Request {
        std::string head;
        std::string body;
    };

    std::string address() const { return "http://127.0.0.1:" + std::to_string(mListener.port()); }

    void answerWith(int status, std::string_view body, std::string_view headerLines = {});

    void poll();

    std::vector<Request> requests;

private:
    struct Caller {
        Socket socket;
        std::string received;
    };

    Socket mListener = Socket::listen();
    std::list<Caller> mCallers;
    std::string mAnswer; // none: callers are kept waiting
};
