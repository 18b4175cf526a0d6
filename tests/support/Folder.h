/*
 * Gives a test a uniquely named temporary folder that lives as long as the object, with whole-file
 * reading and writing by name.
 */
#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>

/// A folder of its own for a test, removed afterwards. Its name has letters outside ASCII.
class Folder
{
public:
    Folder()
        : m_path(std::filesystem::temp_directory_path() / "vexmora-prüfung-XXXXXX")
    {
        // Replaces the six X in place.
        m_path = ::mkdtemp(m_path.data());
    }
    ~Folder()
    {
        // Keeps the destructor from throwing, also when the test has already removed the folder.
        std::error_code ignored;
        std::filesystem::remove_all(m_path, ignored);
    }
    // A copy would remove the folder a second time.
    Folder(const Folder&) = delete;
    Folder& operator=(const Folder&) = delete;

    std::string Path(const std::string& name = "") const { return m_path + "/" + name; }
    void Write(const std::string& name, const std::string& text) const { std::ofstream(Path(name), std::ios::binary) << text; }
    std::string Read(const std::string& name) const
    {
        std::ostringstream text;
        text << std::ifstream(Path(name), std::ios::binary).rdbuf();
        return text.str();
    }

private:
    std::string m_path;
};
