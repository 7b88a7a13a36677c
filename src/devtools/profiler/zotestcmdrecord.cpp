/*
 * Keeps four lists of numbered commands in memory and a text file for each. The Add methods go
 * through Record, which rewrites the whole file when the number is new. Reading works the other
 * way: ReadFile picks the list and Read merges the file into it, where a number that is already
 * known keeps its text. Lines from the first unusable one on are kept in `unread` and written back
 * behind the entries. System errors end a read or write silently, and the lists stay usable
 * without their files.
 */
#include "devtools/profiler/zotestcmdrecord.h"

#include "engine/core/file.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "script/hook.h"

#include <ranges>
#include <system_error>

namespace
{

using Command = std::pair<int, std::string>;

// In "12 ; text" the part before the first semicolon is the number. A line without a semicolon or
// a readable number gives nothing, which ends the reading in TakeCommands.
std::optional<Command> ParseCommand(std::string_view line)
{
    if (line.ends_with('\r'))
        line.remove_suffix(1);
    const std::size_t semicolon = line.find(';');
    const auto number = semicolon == line.npos ? std::nullopt : engine::Read<int>(line.substr(0, semicolon));
    if (!number)
        return std::nullopt;
    // Only the one space that CommandLine writes is dropped, so further spaces and semicolons in
    // the text survive being written and read again.
    const std::string_view text = line.substr(semicolon + 1);
    return Command(*number, text.substr(text.starts_with(' ') ? 1 : 0));
}

std::string CommandLine(const Command& command)
{
    std::string line = engine::Text(command.first) + " ; " + command.second;
    // A line break inside the text would split the command in two, and the second half would stop
    // the next reading.
    std::ranges::replace_if(
        line, [](char character) { return character == '\r' || character == '\n'; }, ' ');
    return line + "\n";
}

/// Gives the lines at the front to `take` and cuts them off, until a line is no command or is refused.
void TakeCommands(std::string_view& text, const auto& take)
{
    while (!text.empty())
    {
        // The last line may lack its line break; `find` then gives npos and the line is all that
        // remains.
        const std::string_view line = text.substr(0, text.find('\n'));
        if (const std::optional<Command> command = ParseCommand(line); !command || !take(*command))
            return;
        // Cut off only after `take` has accepted the line, so a refused one stays at the front.
        // The minimum keeps the cut within the text when no line break follows.
        text.remove_prefix(std::min(line.size() + 1, text.size()));
    }
}

std::string CommandFile(const char* name)
{
    return ZoEngineFileUtil::PERSISTENT_DATA_DIRECTORY() + name;
}

} // namespace

bool ZoTestCmdRecord::Dictionary::Add(int number, std::string text)
{
    const bool isNew = std::ranges::find(entries, number, &Command::first) == entries.end();
    if (isNew)
        entries.emplace_back(number, std::move(text));
    return isNew;
}

ZoTestCmdRecord::ZoTestCmdRecord()
    : C2SDicfilename(CommandFile("C2SDic.txt")), S2CDicfilename(CommandFile("S2CDic.txt")),
      DlvDicfilename(CommandFile("DlvDic.txt")), DlvReDicfilename(CommandFile("DlvReDic.txt"))
{
    // Needs the four paths, which the initializers have set by now.
    ReadFileAll();
}

ZoTestCmdRecord& ZoTestCmdRecord::Instance()
{
    static ZoTestCmdRecord msInstance;
    return msInstance;
}

// Adding

void ZoTestCmdRecord::AddC2SDic(int number, const std::string& text)
{
    HOOK_VOID(this, number, text);
    Record(C2SDic, C2SDicfilename, number, text);
}

void ZoTestCmdRecord::AddS2CDic(int number, const std::string& text)
{
    HOOK_VOID(this, number, text);
    Record(S2CDic, S2CDicfilename, number, text);
}

void ZoTestCmdRecord::AddDlvDic(int number, const std::string& text)
{
    HOOK_VOID(this, number, text);
    Record(DlvDic, DlvDicfilename, number, text);
}

void ZoTestCmdRecord::AddDlvReDic(int number, const std::string& text)
{
    HOOK_VOID(this, number, text);
    Record(DlvReDic, DlvReDicfilename, number, text);
}

void ZoTestCmdRecord::Record(Dictionary& dictionary, const std::string& path, int number, const std::string& text)
{
    // A repeated number costs no write. A new one can't just be appended to the file, because the
    // unread rest has to stay behind the entries.
    if (dictionary.Add(number, text))
        WriteFileAll(path, dictionary);
}

// The files

void ZoTestCmdRecord::ReadFileAll()
{
    HOOK_VOID(this);
    for (const DicType type : {DicType::C2SDic, DicType::S2CDic, DicType::DlvDic, DicType::DlvReDic})
        ReadFile(type);
}

void ZoTestCmdRecord::ReadFile(DicType type)
{
    HOOK_VOID(this, type);
    switch (type)
    {
    case DicType::C2SDic:
        return Read(C2SDic, C2SDicfilename);
    case DicType::S2CDic:
        return Read(S2CDic, S2CDicfilename);
    case DicType::DlvDic:
        return Read(DlvDic, DlvDicfilename);
    case DicType::DlvReDic:
        return Read(DlvReDic, DlvReDicfilename);
    }
}

void ZoTestCmdRecord::Read(Dictionary& dictionary, const std::string& path)
try
{
    const std::size_t known = dictionary.entries.size();
    // Looks only at the entries from before this reading, so a line that repeats one just taken
    // from the file stays in `unread`. Comparing whole lines lets a text with line breaks match
    // its written form, where they are spaces.
    const auto isKnown = [&](const Command& command)
    { return std::ranges::count(dictionary.entries | std::views::take(known), CommandLine(command), CommandLine) > 0; };

    // If this throws a system error, the entries and the unread rest stay as they were.
    const std::string content = ZoEngineFileUtil::ReadText(path);
    std::string_view rest = content;
    // Stops at the first number that is there already, even when its text differs.
    TakeCommands(rest, [&](const Command& command) { return dictionary.Add(command.first, command.second); });
    TakeCommands(rest, isKnown); // a second reading stops at these, which must not be written twice
    dictionary.unread = rest;
}
catch (const std::system_error&)
{
}

void ZoTestCmdRecord::WriteFileAll(const std::string& path, const Dictionary& dictionary)
try
{
    HOOK_VOID(path, dictionary);
    std::string content;
    for (const Command& command : dictionary.entries)
        content += CommandLine(command);
    // After a failed write the entries are still in memory, so the next new command writes them
    // too.
    engine::File::Replace(path, content + dictionary.unread);
}
catch (const std::system_error&)
{
}

void ZoTestCmdRecord::WriteFile(const std::string& path, const std::string& line)
try
{
    HOOK_VOID(path, line);
    engine::File(path, engine::File::Mode::Append).Write(line + "\n");
}
catch (const std::system_error&)
{
}
