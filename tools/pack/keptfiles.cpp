/*
 * Keeps the results of conversions on disk beside the program, so that the same input is converted
 * only once. ConvertOnce derives a file name from the program, the path and the text; if that file
 * exists, Split restores the results, otherwise the converter runs and Join stores them. A lock on
 * the common folder covers the look-up, the conversion and the clean-up.
 */
#include "tools/pack/keptfiles.h"

#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/services/digest.h"
#include "engine/services/text.h"

#include <algorithm>
#include <fcntl.h>
#include <sstream>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{

// On Linux this link leads to the running program.
constexpr char PROGRAM[] = "/proc/self/exe";
constexpr std::size_t MOST_VERSIONS = 4; // of one file: the last ones, such as those of the game and of its patch

/// Locks a folder: while it lives, other processes wait for their own lock.
class FolderLock
{
public:
    explicit FolderLock(const fs::path& folder) : mFile(::open((folder / "lock").c_str(), O_CREAT | O_RDWR, 0666))
    {
        ::flock(mFile, LOCK_EX);
    }
    ~FolderLock() { ::close(mFile); }
    // A copy would close the same descriptor a second time.
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int mFile;
};

/// The files as one text, with its length in front of each part.
std::string Join(const std::vector<ContentFile>& files)
{
    std::string all;
    // A path "x.mat" with the text "{}" and no settings becomes "5", a line break, "x.mat2", a
    // line break, "{}0" and a line break. Thanks to the lengths, the parts may contain anything.
    for (const ContentFile& file : files)
        for (const std::string* part : {&file.path, &file.text, &file.settings})
            all += std::to_string(part->size()) + '\n' + *part;
    return all;
}

std::vector<ContentFile> Split(const std::string& all)
{
    std::vector<ContentFile> files;
    std::istringstream rest(all);
    for (std::string size; std::getline(rest, size);)
    {
        ContentFile& file = files.emplace_back();
        for (std::string* part : {&file.path, &file.text, &file.settings})
        {
            // The loop's head has already read the length of the path; the other two parts read
            // their own.
            if (part != &file.path)
                std::getline(rest, size);
            part->resize(std::stoul(size));
            rest.read(part->data(), static_cast<std::streamsize>(part->size()));
        }
    }
    return files;
}

void DeleteOldVersions(const fs::path& folder)
{
    std::vector<fs::path> versions(fs::directory_iterator(folder), {});
    // Newest first. ConvertOnce renews the time of a result it reuses, so those unused for longest
    // go.
    std::ranges::sort(versions, std::greater(), [](const fs::path& file) { return fs::last_write_time(file); });
    for (std::size_t i = MOST_VERSIONS; i < versions.size(); ++i)
        fs::remove(versions[i]);
}

} // namespace

std::string Signature(const fs::path& file)
{
    const std::chrono::nanoseconds written = fs::last_write_time(file).time_since_epoch();
    return file.string() + ' ' + std::to_string(fs::file_size(file)) + ' ' + std::to_string(written.count()) + '\n';
}

std::vector<ContentFile> ConvertOnce(ContentFile file, std::vector<ContentFile> (*convert)(ContentFile file))
{
    const fs::path top = fs::read_symlink(PROGRAM).parent_path() / "converted";
    const fs::path folder = top / engine::Replace(file.path, "/", "&");
    std::error_code error;
    fs::create_directories(folder, error);
    if (::access(folder.c_str(), W_OK) != 0) // the program is installed where nobody may write
        return convert(std::move(file));

    // The program's size and time are part of the key, so a rebuilt program converts anew.
    // Whatever else a converter reads isn't, and a change there goes unnoticed.
    const std::string source = Signature(PROGRAM) + file.path + '\n' + file.text;
    const fs::path kept = folder / engine::Hex(engine::Md5(std::as_bytes(std::span(source))));
    // The lock file lies in the common folder, as DeleteOldVersions would count it as a version. A
    // converter must not call ConvertOnce itself, since it would wait for this lock forever.
    const FolderLock lock(top);
    if (fs::exists(kept))
    {
        fs::last_write_time(kept, fs::file_time_type::clock::now());
        return Split(engine::File::ReadAll(kept));
    }
    std::vector<ContentFile> files = convert(std::move(file));
    engine::File::Replace(kept, Join(files));
    DeleteOldVersions(folder);
    return files;
}
