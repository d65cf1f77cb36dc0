#pragma once

#include "server/http/request.h"

#include <functional>
#include <utility> // Asio 1.74 forgets it

#include <boost/asio/ip/tcp.hpp>

// Each takes over an accepted socket and lives for as long as its connection does.
namespace server {

struct Game;
class Router;

using Socket = boost::asio::ip::tcp::socket;
using HttpHandler = std::function<HttpReply(const HttpRequest&)>;

void serveGateConnection(Socket socket, Game& game, const Router& router);
void serveHttpConnection(Socket socket, HttpHandler handler);

} // namespace server
