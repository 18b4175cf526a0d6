/*
 * Gives access to the boxes that an inference found, parsed once from raw bytes and then shared
 * unchanged between copies. A result without an implementation answers from one common empty
 * object.
 */
#include <image/InferenceBoundingBoxResultImpl.h>

#include <memory>
#include <utility>

namespace Vexmora {

// Nothing here can fail: a result without boxes needs no implementation.

static const InferenceBoundingBoxResultImpl& Parsed(const std::shared_ptr<const InferenceBoundingBoxResultImpl>& impl)
{
    // Created at the first request; the language makes this initialisation safe between threads.
    static const auto& empty = *new InferenceBoundingBoxResultImpl; // never destroyed: handlers may ask while the process ends
    return impl ? *impl : empty;
}

InferenceBoundingBoxResult::InferenceBoundingBoxResult() = default;
// Copies only the shared pointer; the implementation is constant, so no copy can alter another.
InferenceBoundingBoxResult::InferenceBoundingBoxResult(const InferenceBoundingBoxResult&) = default;
InferenceBoundingBoxResult::~InferenceBoundingBoxResult() = default;
InferenceBoundingBoxResult& InferenceBoundingBoxResult::operator=(const InferenceBoundingBoxResult&) = default;

// Parsing happens here, so the getters only look up what was found.
InferenceBoundingBoxResult::InferenceBoundingBoxResult(const uint8_t* data, int64_t size)
    : m_impl(std::make_shared<InferenceBoundingBoxResultImpl>(data, size))
{}

// A null pointer is allowed and reads as a result without boxes.
InferenceBoundingBoxResult::InferenceBoundingBoxResult(std::shared_ptr<const InferenceBoundingBoxResultImpl> impl)
    : m_impl(std::move(impl))
{}

int8_t InferenceBoundingBoxResult::GetVersion() const { return Parsed(m_impl).GetVersion(); }
int16_t InferenceBoundingBoxResult::GetBoxCount() const { return Parsed(m_impl).GetBoxCount(); }
int8_t InferenceBoundingBoxResult::GetBoxSize() const { return Parsed(m_impl).GetBoxSize(); }
// Indices count from 0, so with a box count of 3 the last is 2.
InferenceBoundingBox InferenceBoundingBoxResult::GetBoxAt(uint16_t index) const { return Parsed(m_impl).GetBoxAt(index); }

} // namespace Vexmora
