#pragma once

#include "server/http/request.h"
#include "server/transport/hash_queue.h"

#include <boost/asio/ip/tcp.hpp>

// Each takes over an accepted socket and lives for as long as its connection does.
namespace server {

class Game;
class Router;

using Socket = boost::asio::ip::tcp::socket;
using HttpAnswer = std::function<void(HttpReply)>;
using HttpHandler = std::function<void(const HttpRequest&, HttpAnswer)>; // answers now or later

void serveGateConnection(Socket socket, Game& game, const Router& router, HashQueue& hashes);
void serveHttpConnection(Socket socket, HttpHandler handler);

} // namespace server
