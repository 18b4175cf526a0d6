#pragma once

#include <vexmora/GenApi/IPort.h>

#include <memory>

namespace GenApi_3_0 {
class CPortWriteList;
struct IPortWriteList;
} // namespace GenApi_3_0

namespace Vexmora::GenApi {

/// A list of write accesses, recorded by a port or added by the client. Copies share the list.
class VEXMORA_API CPortWriteList : virtual public IPortWriteList
{
public:
    CPortWriteList();

    void Write(const void* buffer, int64_t address, int64_t length) override;
    /// Throws Exception for a null port; what the port throws passes. Cached values of features are not renewed.
    void Replay(IPort* port) override;
    void SetCookie(int64_t cookie) override;
    int64_t GetCookie() override;

    /// The GenApi layer's own list.
    void* GetPortWriteListHandle() const;

private:
    friend std::shared_ptr<GenApi_3_0::IPortWriteList> LayerOf(const IPortWriteList* list);

    std::shared_ptr<GenApi_3_0::CPortWriteList> m_list;
};

} // namespace Vexmora::GenApi
