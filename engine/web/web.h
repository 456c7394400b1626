#pragma once

#include "engine/scene/routine.h"

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// What came back, if anything did.
struct WebReply {
    bool HasAnswer = false;
    int Status = 0;    // 200 is fine
    std::string Body;
    std::map<std::string, std::string> Headers;    // the status line stands under "STATUS"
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

/// For the frame loop.
void Deliver();
/// Breaks off what is under way; the program does so when it ends.
void Stop();
}
