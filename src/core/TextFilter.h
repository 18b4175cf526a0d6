#pragma once

#include <log4cpp/Filter.hh>

#include <string>
#include <utility>

namespace Vexmora {

/// Lets only messages pass that contain a text; an empty text lets all pass.
class TextFilter : public log4cpp::Filter
{
public:
    explicit TextFilter(std::string text)
        : m_text(std::move(text))
    {}

protected:
    Decision _decide(const log4cpp::LoggingEvent& event) override
    {
        return event.message.find(m_text) != std::string::npos ? NEUTRAL : DENY;
    }

private:
    const std::string m_text;
};

} // namespace Vexmora
