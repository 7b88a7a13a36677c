#pragma once

#include <string>
#include <vector>

/// Collects the numbers of network commands, each with the first text that is given for it, in four files of the folder
/// for persistent data. The files grow from run to run; a line reads "12 ; text". Files that cannot be read or written
/// are not reported. Only one thread may use it.
class ZoTestCmdRecord
{
public:
    enum class DicType
    {
        C2SDic = 0, // client to server
        S2CDic = 1,
        DlvDic = 2,
        DlvReDic = 3
    };
    struct Dictionary
    {
        std::vector<std::pair<int, std::string>> entries; // in the order in which they were added
        /// The rest of the file, from the first line on that is no command. It is written back after the entries.
        std::string unread;

        /// Adds a command. False when its number is there already.
        bool Add(int number, std::string text);
    };

    Dictionary C2SDic, S2CDic, DlvDic, DlvReDic;

    ZoTestCmdRecord();
    static ZoTestCmdRecord& Instance();

    void AddC2SDic(int number, const std::string& text);
    void AddS2CDic(int number, const std::string& text);
    void AddDlvDic(int number, const std::string& text);
    void AddDlvReDic(int number, const std::string& text);

    void ReadFileAll();
    void ReadFile(DicType type);
    static void WriteFileAll(const std::string& path, const Dictionary& dictionary);
    /// Appends a line to a file.
    static void WriteFile(const std::string& path, const std::string& line);

private:
    static void Record(Dictionary& dictionary, const std::string& path, int number, const std::string& text);
    static void Read(Dictionary& dictionary, const std::string& path);

    std::string C2SDicfilename, S2CDicfilename, DlvDicfilename, DlvReDicfilename;
};
