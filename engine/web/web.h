#pragma once

#include "engine/core/async_result.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct WebReply {
    bool HasAnswer = false;    // false if no server has answered: then the rest is empty
    int Status = 0;            // of HTTP; 200 means success
    std::string Body;
};

/// A socket that is closed when its last copy is destroyed.
using SocketOwner = std::shared_ptr<const int>;
SocketOwner OwnSocket(int socket);

struct ConnectResult {
    SocketOwner Socket;    // null if there is no connection
    std::string Error;     // why there is no connection
};

/// Requests over HTTP: `co_await Web::Get(address + "/api/ip")`. The answer comes after 10 seconds at the latest, even without a
/// network. If `url` is no web address, for example empty, the answer is an empty reply, without any delay.
namespace Web {
/// Names and values. They are sent in this order, and may contain any characters.
using Fields = std::vector<std::pair<std::string, std::string>>;

AsyncResult<WebReply> Get(const std::string& url, const Fields& query = {});
AsyncResult<WebReply> Post(const std::string& url, const Fields& form);
/// Replaces all special characters, so that the text can be one part of a path or of a query.
std::string Escaped(std::string_view text);
/// Opens a TCP connection, for other protocols than HTTP. Tries all addresses of the host until one answers.
AsyncResult<ConnectResult> Connect(const std::string& host, const std::string& port);
}
