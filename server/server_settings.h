#pragma once

#include <string>

/// The settings of a room server, as the file `server.settings` contains them.
struct ServerSettings {
    int Port = 28100;               // 0: any free port
    std::string Certificate;        // path of the file; empty: "server.pem" in the game's data folder
    std::string Region = "home";    // a name for this server, which players see
    int TrialWebPort = 0;           // for the web services that tests of the game use; 0: none
    int MaxConnections = 2000;
    int MaxConnectionsPerAddress = 20;
    int ConnectionsPerMinute = 120;    // from one address
    int MaxGreetingsPerAddress = 8;    // connections on which the client hasn't sent `Hello` yet; a further one closes the oldest
    int MaxRooms = 500;
    int MaxRoomsPerAddress = 5;
    int EntrancesPerMinute = 12;    // how often the players at one address may enter rooms
    int MaxPlayersPerRoom = 16;
    int MaxFrameKilobytes = 128;
    int MaxPropertyKilobytes = 32;     // of one player, or of one room
    int MaxWaitingKilobytes = 2048;    // queued for one player; with more, the connection is too slow, and the player is disconnected
    int KilobytesPerSecond = 192;      // from one player, on average over some seconds
    int MessagesPerSecond = 2000;      // from one player, on average over some seconds
    int IdleSeconds = 20;              // a player who sends nothing for this time is disconnected
    int GreetingSeconds = 5;           // after this time without `Hello`, a new connection is closed

    /// Raises an error if the file can't be opened. Invalid lines are logged and ignored.
    static ServerSettings Read(const std::string& file);
};
