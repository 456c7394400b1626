#pragma once

#include <string>
#include <vector>

class RoomServer;

/// Returns one line for each address of this machine, beginning with the one that is most likely to work. Players connect to the server by
/// entering one of these lines in the game.
std::vector<std::string> Invitations(const RoomServer& server);
