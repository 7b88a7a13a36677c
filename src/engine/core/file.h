#pragma once

#include <cstdint>
#include <cstring>
#include <memory>
#include <string>
#include <string_view>

namespace engine
{

/// One open file, used by one thread at a time; others may have it open too. Writing is buffered, reading is not. '\'
/// in a path separates like
/// '/'. Errors are thrown as std::system_error with path and reason.
class File
{
public:
    enum class Mode
    {
        Read,   // an existing file
        Write,  // kept and overwritten from its start, never shortened
        Create, // emptied
        Append  // kept, written at its end
    };

    File(const std::string& path, Mode mode);
    File(File&& other) noexcept;
    File& operator=(File&& other) noexcept;
    ~File();

    /// Less than asked for only at the end of the file.
    std::size_t Read(void* to, std::size_t size);
    void Write(const void* from, std::size_t size)
    {
        if (size > mRoom)
            return WriteMore(from, size);
        if (size > 0) // nothing may come from nowhere
            std::memcpy(mBuffer.get() + BUFFER - mRoom, from, size);
        mRoom -= size;
    }
    void Write(std::string_view text) { Write(text.data(), text.size()); }

    std::int64_t Position() const;
    void Position(std::int64_t position);
    std::int64_t Length();
    void Length(std::int64_t length);
    /// Hands what was written to the system.
    void Flush();
    /// Waits until all of it is on the disk itself, where no power cut can take it.
    void Sync();
    /// Reports what could not be written; the destructor closes too, but can't tell.
    void Close();

    /// As many at once as the system lets this program have; until then it may be only a few hundred.
    static void AllowMany();

    static bool Exists(const std::string& path);
    /// The whole content, bytes or text.
    static std::string ReadAll(const std::string& path);
    /// Puts a complete file in the place of the old one in one step: nobody ever finds half of it.
    static void Replace(const std::string& path, std::string_view content);
    /// The same for what must outlast a power cut. It takes some milliseconds.
    static void Store(const std::string& path, std::string_view content);
    /// A missing file is as good as deleted.
    static void Delete(const std::string& path);
    /// Over an existing file too, in one step.
    static void Copy(const std::string& from, const std::string& to);
    static void Rename(const std::string& from, const std::string& to);
    static bool IsReadOnly(const std::string& path);
    static void ReadOnly(const std::string& path, bool on);

private:
    static constexpr std::size_t BUFFER = 16384;

    [[noreturn]] void Fail() const;
    void WriteMore(const void* from, std::size_t size);
    void WriteNow(const char* from, std::size_t size);

    std::string mPath;
    int mHandle = -1;
    std::unique_ptr<char[]> mBuffer; // none until something is written
    std::size_t mRoom = 0;           // left in the buffer
};

} // namespace engine
