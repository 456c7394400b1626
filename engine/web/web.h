#pragma once

#include "engine/core/answer.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// What came back, if anything did.
struct WebReply {
    bool HasAnswer = false;
    int Status = 0;    // 200 is fine
    std::string Body;
};

/// A socket that closes itself when its last owner goes.
using SocketOwner = std::shared_ptr<const int>;
SocketOwner OwnSocket(int socket);

/// A connection for whoever speaks something else than HTTP on it.
struct Dialled {
    SocketOwner Socket;     // none if nobody was reached
    std::string Trouble;    // then
};

/// Requests over HTTP. Each is answered between two frames and within a time limit, also without a network; without an
/// address, at once. `co_await Web::Get(address + "/api/ip")`.
namespace Web {
/// Names and values, sent in this order. They may hold anything.
using Fields = std::vector<std::pair<std::string, std::string>>;

Answer<WebReply> Get(const std::string& url, const Fields& query = {});
Answer<WebReply> Post(const std::string& url, const Fields& form);
/// A text as one part of a path, whatever it holds.
std::string Escaped(std::string_view text);
/// Looks up the name and connects to the first of its addresses that answers.
Answer<Dialled> Dial(const std::string& host, const std::string& port);
}
