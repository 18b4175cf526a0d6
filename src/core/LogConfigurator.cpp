/*
 * Sets up log4cpp from a property text in the style of log4cpp and log4j. The text is first read
 * completely into a sorted map; then the appenders are built, and after them the categories, which
 * refer to appenders by name. Appenders outlive the configurator, because categories go on using
 * them. A log file that can't be opened is reported only after the rest is set up, while other
 * errors throw at once and leave in force what was configured before.
 */
#include <core/LogConfigurator.h>

#include <core/RollingFileAppender.h>

#include <platform/os/LetterCase.h>

#include <log4cpp/AbortAppender.hh>
#include <log4cpp/BasicLayout.hh>
#include <log4cpp/Category.hh>
#include <log4cpp/Configurator.hh>
#include <log4cpp/DailyRollingFileAppender.hh>
#include <log4cpp/OstreamAppender.hh>
#include <log4cpp/PatternLayout.hh>
#include <log4cpp/RemoteSyslogAppender.hh>
#include <log4cpp/SimpleLayout.hh>
#include <log4cpp/SyslogAppender.hh>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <functional>
#include <iostream>
#include <map>
#include <memory>
#include <sstream>
#include <system_error>
#include <vector>

namespace Vexmora {

namespace {

using log4cpp::ConfigureFailure;

// Text of blanks only gives "". For " a b " begin is 1 and the last other character is at 3, so 3
// + 1 - 1 = 3 characters remain: "a b".
std::string Trim(const std::string& text)
{
    constexpr const char* blanks = " \t\r\n";
    const size_t begin = text.find_first_not_of(blanks);
    return begin == std::string::npos ? "" : text.substr(begin, text.find_last_not_of(blanks) + 1 - begin);
}

/// The keys of a property file without their "log4cpp." or "log4j.", and what stands behind the equals sign.
class Properties
{
public:
    explicit Properties(std::istream& text)
    {
        for (std::string line; std::getline(text, line);) {
            // A comment may start anywhere in a line, so a value, such as a layout pattern, can't
            // contain '#'. Without one, npos is cut to the line's size and nothing is lost.
            line.resize(std::min(line.find('#'), line.size()));
            // Only the first equals sign splits the line; later ones belong to the value. Lines
            // without one are skipped.
            const size_t equals = line.find('=');
            if (equals == std::string::npos)
                continue;
            std::string key = Trim(line.substr(0, equals));
            for (const char* library : {"log4cpp.", "log4j."})
                if (key.starts_with(library))
                    key.erase(0, std::string_view(library).size());
            // emplace doesn't overwrite, so the first of several equal keys wins. Substitution
            // happens while reading, which is why a value can refer only to properties above it.
            m_values.emplace(key, Substituted(Trim(line.substr(equals + 1))));
        }
    }

    const std::string* Find(const std::string& key) const
    {
        const auto found = m_values.find(key);
        return found == m_values.end() ? nullptr : &found->second;
    }

    std::string Text(const std::string& key, const std::string& otherwise) const
    {
        const std::string* value = Find(key);
        return value ? *value : otherwise;
    }

    // The default serves only for a missing key. atoi stops at the first character that isn't a
    // digit, so "10MB" gives 10 and "abc" gives 0.
    int Integer(const std::string& key, int otherwise) const
    {
        const std::string* value = Find(key);
        return value ? std::atoi(value->c_str()) : otherwise;
    }

    // Only the exact text "true" is true; "TRUE" and "1" are false.
    bool Boolean(const std::string& key, bool otherwise) const
    {
        const std::string* value = Find(key);
        return value ? *value == "true" : otherwise;
    }

    /// The names X of all keys "group.X" and "group.X.…".
    std::vector<std::string> Below(const std::string& group) const
    {
        std::vector<std::string> names;
        // The map is sorted, so the keys with this prefix stand together and the loop may stop at
        // the first other one. With "appender", the keys "appender.A" and "appender.A.layout" give
        // "A" and "A.layout".
        for (auto at = m_values.lower_bound(group + '.'); at != m_values.end() && at->first.starts_with(group + '.'); ++at)
            names.push_back(at->first.substr(group.size() + 1));
        return names;
    }

private:
    /// "${NAME}" stands for an environment variable, or for an earlier property.
    std::string Substituted(std::string value) const
    {
        size_t at = 0;
        while ((at = value.find("${", at)) != std::string::npos) {
            const size_t end = value.find('}', at);
            // A "${" that is never closed stays in the value as it is.
            if (end == std::string::npos)
                break;
            const std::string name = value.substr(at + 2, end - at - 2);
            const char* variable = std::getenv(name.c_str());
            // The environment goes before the properties, and a name unknown to both becomes
            // empty. Properties are stored without their library prefix, so the name must be
            // written without it too.
            const std::string text = variable ? variable : Text(name, "");
            value.replace(at, end + 1 - at, text);
            // Continues behind the inserted text, so that a variable whose value contains "${"
            // isn't expanded again, perhaps without end. For "${DIR}/a.log" with DIR = "/tmp", six
            // characters are replaced and the search goes on at 4.
            at += text.size();
        }
        return value;
    }

    std::map<std::string, std::string> m_values;
};

/// A log that is moved away when a new day begins. When several programs write it, the first one does that; log4cpp's own would
/// have each of the others move the new log over the old one.
class DailyAppender : public log4cpp::DailyRollingFileAppender
{
public:
    using DailyRollingFileAppender::DailyRollingFileAppender;

    // Called when the day has changed. If the file named after the old day exists, it has been
    // moved already, and reopening is enough to go on in the new log.
    void rollOver() override
    {
        char day[16];
        // Must give the same ending as the base class does when it moves the file, or the check
        // below would miss it. _logsTime holds the day of the log so far, not the new one.
        std::strftime(day, sizeof day, ".%Y-%m-%d", &_logsTime);
        if (std::error_code ignored; std::filesystem::exists(_fileName + day, ignored))
            reopen();
        else
            DailyRollingFileAppender::rollOver();
    }
};

class PropertyConfiguratorImpl
{
public:
    explicit PropertyConfiguratorImpl(std::istream& text)
        : m_properties(text)
    {}

    void configure()
    {
        std::string problem;
        // One appender usually yields several names, from its own key and those of its options.
        // Its own key must exist, and it is built the first time it turns up.
        for (const std::string& name : m_properties.Below("appender")) {
            const std::string appender = name.substr(0, name.find('.'));
            if (!m_properties.Find("appender." + appender))
                throw ConfigureFailure("partial appender definition : appender." + name);
            if (m_appenders.contains(appender))
                continue;
            m_appenders[appender] = Keep(instantiateAppender(appender));
            // A failure here doesn't stop the setup. If several files fail, the last one is
            // reported.
            if (!m_appenders[appender]->reopen())
                problem = "Can't write " + m_properties.Text("appender." + appender + ".fileName", "") + ": " +
                          std::generic_category().message(errno);
        }
        // If the root category already has appenders, the text's root entry is not applied at all,
        // neither its priority nor its appenders. Otherwise a missing entry is an error.
        if (log4cpp::Category::getRoot().getAllAppenders().empty()) // else it's the application's
            configureCategory("rootCategory", "rootCategory", log4cpp::Category::getRoot());
        for (const std::string& name : m_properties.Below("category"))
            configureCategory(name, "category." + name, log4cpp::Category::getInstance(name));
        if (!problem.empty()) // the other appenders work
            throw ConfigureFailure(problem);
    }

private:
    using Appender = std::unique_ptr<log4cpp::Appender>;

    Appender instantiateAppender(const std::string& name) const
    {
        const std::string prefix = "appender." + name;
        const std::string* type = m_properties.Find(prefix);
        if (!type)
            throw ConfigureFailure("Appender '" + name + "' not defined");
        // Only the part behind the last dot counts, so "org.apache.log4j.FileAppender" means
        // FileAppender. Without a dot, npos + 1 is 0 and the whole value is the type.
        Appender appender = NewAppender(name, prefix, type->substr(type->rfind('.') + 1));
        if (appender->requiresLayout())
            appender->setLayout(NewLayout(name, prefix + ".layout").release());
        if (const std::string threshold = m_properties.Text(prefix + ".threshold", ""); !threshold.empty())
            appender->setThreshold(PriorityValue(threshold, " for threshold of appender '" + name + "'"));
        return appender;
    }

    Appender NewAppender(const std::string& name, const std::string& prefix, const std::string& type) const
    {
        const auto text = [&](const char* key, const char* otherwise) { return m_properties.Text(prefix + key, otherwise); };
        const auto integer = [&](const char* key, int otherwise) { return m_properties.Integer(prefix + key, otherwise); };
        const auto boolean = [&](const char* key, bool otherwise) { return m_properties.Boolean(prefix + key, otherwise); };
        // So 1 in the file becomes 8, and 16 becomes 128.
        const auto facility = [&] { // property files count 0, 1, 2, syslog counts in steps of 8; -1 is the default
            const int number = integer(".facility", -1);
            return number < 0 ? -1 : 8 * number;
        };
        constexpr mode_t groupMayWrite = 0664;

        if (type == "ConsoleAppender") {
            const std::string target = Os::ToLower(text(".target", "stdout"));
            if (target != "stdout" && target != "stderr")
                throw ConfigureFailure("Appender '" + name + "' has invalid target '" + target + "'");
            return std::make_unique<log4cpp::OstreamAppender>(name, target == "stdout" ? &std::cout : &std::cerr);
        }
        if (type == "FileAppender")
            return std::make_unique<log4cpp::FileAppender>(name, text(".fileName", "foobar"), boolean(".append", true));
        if (type == "RollingFileAppender")
            return std::make_unique<RollingFileAppender>(name, text(".fileName", "foobar"), integer(".maxFileSize", 10485760),
                                                         std::max(integer(".maxBackupIndex", 1), 1), boolean(".append", true),
                                                         boolean(".compression", false), groupMayWrite, text(".textFilter", ""));
        if (type == "DailyRollingFileAppender")
            return std::make_unique<DailyAppender>(name, text(".fileName", "foobar"), integer(".maxDaysKeep", 0),
                                                   boolean(".append", true));
        if (type == "SyslogAppender")
            return std::make_unique<log4cpp::RemoteSyslogAppender>(
                name, text(".syslogName", "syslog"), text(".syslogHost", "localhost"), facility(), integer(".portNumber", -1));
        if (type == "LocalSyslogAppender")
            return std::make_unique<log4cpp::SyslogAppender>(name, text(".syslogName", "syslog"), facility());
        if (type == "AbortAppender")
            return std::make_unique<log4cpp::AbortAppender>(name);
        throw ConfigureFailure("Appender '" + name + "' has unknown type '" + type + "'");
    }

    std::unique_ptr<log4cpp::Layout> NewLayout(const std::string& appender, const std::string& key) const
    {
        const std::string* value = m_properties.Find(key);
        if (!value)
            throw ConfigureFailure("Missing layout property for appender '" + appender + "'");
        const std::string type = value->substr(value->rfind('.') + 1);
        if (type == "BasicLayout")
            return std::make_unique<log4cpp::BasicLayout>();
        if (type == "SimpleLayout")
            return std::make_unique<log4cpp::SimpleLayout>();
        if (type == "PatternLayout") {
            auto layout = std::make_unique<log4cpp::PatternLayout>();
            // Without this key, log4cpp's default pattern stays in use.
            if (const std::string* pattern = m_properties.Find(key + ".ConversionPattern"))
                layout->setConversionPattern(*pattern);
            return layout;
        }
        throw ConfigureFailure("Unknown layout type '" + type + "' for appender '" + appender + "'");
    }

    /// Categories share appenders and log until the process ends, so appenders are never destroyed.
    static log4cpp::Appender* Keep(Appender appender)
    {
        static auto& kept = *new std::vector<Appender>;
        // The vector may move its unique_ptrs when it grows, but not the appenders, so the plain
        // pointers given out stay valid.
        return kept.emplace_back(std::move(appender)).get();
    }

    /// "DEBUG, appender, appender"
    void configureCategory(const std::string& name, const std::string& key, log4cpp::Category& category)
    {
        const std::string* value = m_properties.Find(key);
        if (!value)
            throw ConfigureFailure("Unable to find category: " + key);
        std::istringstream items(*value);
        std::string item;
        std::getline(items, item, ',');
        const std::string ending = " for category '" + name + "'";
        try {
            category.setPriority(Trim(item).empty() ? int(log4cpp::Priority::NOTSET) : PriorityValue(Trim(item), ending));
        } catch (const std::invalid_argument& caught) { // the root category must have a priority
            throw ConfigureFailure(caught.what() + ending);
        }
        // With additivity, messages also go to the appenders of the parent categories.
        category.setAdditivity(m_properties.Boolean("additivity." + name, true));
        // Makes the list in the text replace the old one; otherwise configuring twice would write
        // each message twice.
        category.removeAllAppenders();
        while (std::getline(items, item, ',')) {
            const auto appender = m_appenders.find(Trim(item));
            // An empty item between two commas ends up here too, as no appender has an empty name
            // in a normal text.
            if (appender == m_appenders.end())
                throw ConfigureFailure("Appender '" + Trim(item) + "' not found" + ending);
            // Passed by reference, which leaves the ownership with Keep(). Given a pointer,
            // log4cpp would make the category the owner and delete the appender with it.
            category.addAppender(*appender->second);
        }
    }

    // Turns log4cpp's exception for an unknown name into a ConfigureFailure whose ending tells
    // which entry was wrong.
    static log4cpp::Priority::Value PriorityValue(const std::string& name, const std::string& ending)
    {
        try {
            return log4cpp::Priority::getPriorityValue(name);
        } catch (const std::invalid_argument& caught) {
            throw ConfigureFailure(caught.what() + ending);
        }
    }

    const Properties m_properties;
    // By name, for the categories to look up; Keep() owns the objects.
    std::map<std::string, log4cpp::Appender*> m_appenders;
};

} // namespace

void configureFromStream(std::istream& properties) { PropertyConfiguratorImpl(properties).configure(); }

} // namespace Vexmora
