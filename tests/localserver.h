#pragma once

#include <deque>
#include <string>
#include <vector>

/// A Python server that runs beside a test and ends with it, whatever becomes of the test. The first line it prints
/// is "port N".
class LocalServer
{
public:
    explicit LocalServer(const std::string& script, const std::vector<std::string>& arguments = {});
    LocalServer(const LocalServer&) = delete;
    LocalServer& operator=(const LocalServer&) = delete;
    ~LocalServer();

    int Port() const { return mPort; }
    /// The next line that it prints; throws when none comes in time.
    std::string Line(int milliseconds = 60000);
    /// All that it has printed so far and nobody has read.
    std::vector<std::string> Lines();
    /// Writes a line to its input and waits until it has done what the line says.
    void Tell(const std::string& line);

private:
    std::string Read(int milliseconds);

    int mProcess = -1;
    int mOutput = -1;
    int mInput = -1;
    std::string mRead;
    std::deque<std::string> mLines; // printed before the last order was done
    int mPort = 0;
};
