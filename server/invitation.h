#pragma once

#include <string>
#include <vector>

class RoomServer;

/// What the host sends to his friends, who enter it whole: a line for each address of this machine, the likeliest first.
std::vector<std::string> Invitations(const RoomServer& server);
