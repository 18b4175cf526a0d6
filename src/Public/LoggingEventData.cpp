/*
 * Reads the fields of a logging record, answering with null or 0 when there is no record. The
 * strings taken from the record point into it, so they are good no longer than it is.
 */
#include <core/LoggingEventRecord.h>
#include <vexmora/EventHandlers.h>

#include <log4cpp/Priority.hh>

namespace Vexmora {

LoggingEventData::LoggingEventData(const LoggingEventRecord* record)
    : m_record(record)
{}

LoggingEventData::~LoggingEventData() = default;

const char* LoggingEventData::GetCategoryName() { return m_record ? m_record->category.c_str() : nullptr; }
const char* LoggingEventData::GetLogMessage() { return m_record ? m_record->message.c_str() : nullptr; }
const char* LoggingEventData::GetNDC() { return m_record ? m_record->ndc.c_str() : nullptr; }
// 0 is also log4cpp's number for FATAL, so only a null string tells that there is no record.
int LoggingEventData::GetPriority() { return m_record ? m_record->priority : 0; }
const char* LoggingEventData::GetThreadName() { return m_record ? m_record->threadName.c_str() : nullptr; }
const char* LoggingEventData::GetTimestamp() { return m_record ? m_record->timeStamp.c_str() : nullptr; }

const char* LoggingEventData::GetPriorityName()
{
    if (!m_record)
        return nullptr;
    // OFF isn't a log4cpp level, so it gets its name here.
    return m_record->priority == VEXMORA_LOG_LEVEL_OFF ? "OFF" : log4cpp::Priority::getPriorityName(m_record->priority).c_str();
}

} // namespace Vexmora
