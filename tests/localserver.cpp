/*
 * Runs a Python script as a child process and talks with it in lines over two pipes. The script
 * must first print its port. After that each line told to it is answered by any number of lines
 * and then "done"; those before "done" are queued, and Line and Lines hand them out in order.
 * Failures of the script surface as exceptions.
 */
#include "localserver.h"

#include <cerrno>
#include <csignal>
#include <stdexcept>
#include <utility>

#include <fcntl.h>
#include <poll.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

LocalServer::LocalServer(const std::string& script, const std::vector<std::string>& arguments)
{
    std::vector<std::string> words{"python3", script};
    words.insert(words.end(), arguments.begin(), arguments.end());
    // Points into the strings of words, which must not change from here on. The null at the end is
    // how execvp finds the end of the list.
    std::vector<char*> argv;
    for (std::string& word : words)
        argv.push_back(word.data());
    argv.push_back(nullptr);

    // The flag keeps these ends out of other programs the test starts. The copies made by dup2 do
    // not have it, so the script keeps its two.
    int output[2], input[2];
    if (::pipe2(output, O_CLOEXEC) != 0 || ::pipe2(input, O_CLOEXEC) != 0)
        throw std::runtime_error("no pipe");
    mProcess = ::fork();
    if (mProcess == 0)
    {
        ::prctl(PR_SET_PDEATHSIG, SIGKILL);
        ::dup2(output[1], STDOUT_FILENO);
        ::dup2(input[0], STDIN_FILENO);
        ::execvp(argv[0], argv.data());
        ::_exit(127);
    }
    ::close(output[1]);
    ::close(input[0]);
    mOutput = output[0];
    mInput = input[1];
    const std::string first = Line();
    if (!first.starts_with("port "))
        throw std::runtime_error(script + " said: " + first);
    // From "port 8080" this takes 8080.
    mPort = std::stoi(first.substr(5));
}

LocalServer::~LocalServer()
{
    ::kill(mProcess, SIGKILL);
    ::waitpid(mProcess, nullptr, 0);
    ::close(mOutput);
    ::close(mInput);
}

std::string LocalServer::Line(int milliseconds)
{
    if (mLines.empty())
        return Read(milliseconds);
    const std::string line = mLines.front();
    mLines.pop_front();
    return line;
}

std::vector<std::string> LocalServer::Lines()
{
    // An empty line asks for nothing but the "done", so everything printed before it is in the
    // queue by then.
    Tell("");
    const std::deque<std::string> lines = std::exchange(mLines, {});
    return {lines.begin(), lines.end()};
}

std::string LocalServer::Read(int milliseconds)
{
    std::size_t end;
    while ((end = mRead.find('\n')) == std::string::npos)
    {
        // The limit holds for each wait, not for the whole line, and a negative one waits without
        // end.
        pollfd waiting{mOutput, POLLIN, 0};
        char block[4096];
        if (::poll(&waiting, 1, milliseconds) <= 0)
            throw std::runtime_error("the local server printed nothing");
        const ssize_t count = ::read(mOutput, block, sizeof block);
        if (count <= 0)
            throw std::runtime_error("the local server has ended");
        mRead.append(block, static_cast<std::size_t>(count));
    }
    const std::string line = mRead.substr(0, end);
    // What came after the line break stays for the next call: "a\nb" returns a and keeps b.
    mRead.erase(0, end + 1);
    return line;
}

void LocalServer::Tell(const std::string& line)
{
    const std::string all = line + "\n";
    if (::write(mInput, all.data(), all.size()) != static_cast<ssize_t>(all.size()))
        throw std::runtime_error("the local server does not listen");
    // Uses Read and not Line, which would take the queued lines out again.
    for (std::string said; (said = Read(60000)) != "done";)
        mLines.push_back(said);
}
