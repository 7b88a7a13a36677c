#pragma once

#include <string>
#include <vector>

/// Collects command numbers, each with the first text given for it, in four files of the persistent data folder that
/// grow from run to run. A line reads "12 ; text". No failure of a file is reported. For one thread.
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
        std::vector<std::pair<int, std::string>> entries; // in the order added
        /// The file from the first line that could not be taken; it is written back behind the entries.
        std::string unread;

        /// False for a number that is there already.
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
    /// At the file's end.
    static void WriteFile(const std::string& path, const std::string& line);

private:
    static void Record(Dictionary& dictionary, const std::string& path, int number, const std::string& text);
    static void Read(Dictionary& dictionary, const std::string& path);

    std::string C2SDicfilename, S2CDicfilename, DlvDicfilename, DlvReDicfilename;
};
