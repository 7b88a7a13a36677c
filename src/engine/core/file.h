#pragma once

#include <cstdint>
#include <cstring>
#include <memory>
#include <string>
#include <string_view>

namespace engine
{

/// One open file, used by one thread at a time. Others may have the same file open. Writing is buffered, reading is
/// not. Paths may have '\' in place of '/'. Errors are thrown as std::system_error with path and reason.
class File
{
public:
    enum class Mode
    {
        Read,   // opens an existing file
        Write,  // keeps the content and overwrites it from its start; the file never gets shorter
        Create, // empties the file first
        Append  // keeps the content and writes at its end
    };

    File(const std::string& path, Mode mode);
    File(File&& other) noexcept;
    File& operator=(File&& other) noexcept;
    ~File();

    /// Gives the number of bytes read, which is smaller than `size` only at the end of the file.
    std::size_t Read(void* to, std::size_t size);
    void Write(const void* from, std::size_t size)
    {
        if (size > mRoom)
            return WriteMore(from, size);
        if (size > 0) // `from` may be null for 0 bytes
            std::memcpy(mBuffer.get() + BUFFER - mRoom, from, size);
        mRoom -= size;
    }
    void Write(std::string_view text) { Write(text.data(), text.size()); }

    std::int64_t Position() const;
    void Position(std::int64_t position);
    std::int64_t Length();
    void Length(std::int64_t length);
    /// Hands everything written so far to the system.
    void Flush();
    /// Waits until everything written is on the disk itself, safe from a power cut.
    void Sync();
    /// Writes what is left and closes the file. It throws when that fails, while the destructor can't.
    void Close();

    /// Lets this program open as many files at once as the system allows. Before the call it may be only a few hundred.
    static void AllowMany();

    static bool Exists(const std::string& path);
    /// The whole content, bytes or text.
    static std::string ReadAll(const std::string& path);
    /// Writes a complete file in one step: anybody who opens the path finds the whole old or the whole new content.
    static void Replace(const std::string& path, std::string_view content);
    /// Like Replace, but the new file also survives a power cut. It takes some milliseconds.
    static void Store(const std::string& path, std::string_view content);
    /// Deletes a file. Nothing happens when it is missing.
    static void Delete(const std::string& path);
    /// Copy and Rename replace an existing file in one step.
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
    std::unique_ptr<char[]> mBuffer; // made by the first Write
    std::size_t mRoom = 0;           // bytes that still fit into the buffer
};

} // namespace engine
