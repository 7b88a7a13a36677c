#pragma once

#include <string>
#include <vector>

/// A Python server that runs beside a test and ends with it, whatever becomes of the test. The first line it prints
/// is "port N".
class LocalServer
{
public:
    explicit LocalServer(const std::string& script, const std::vector<std::string>& arguments = {});
    LocalServer(const LocalServer&) = delete;
    ~LocalServer();

    int Port() const { return mPort; }
    /// The next line that it prints; throws when none comes in time.
    std::string Line(int milliseconds = 60000);
    /// Writes a line to its input.
    void Tell(const std::string& line);

private:
    int mProcess = -1;
    int mOutput = -1;
    int mInput = -1;
    std::string mRead;
    int mPort = 0;
};
