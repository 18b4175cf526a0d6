#include <core/ProcessEnd.h>

#include <utility>

namespace Vexmora {

void ProcessEnd::Abandon(std::shared_ptr<void> object)
{
    struct Link
    {
        std::shared_ptr<void> object;
        Link* next;
    };
    static std::atomic<Link*> abandoned = nullptr; // a list, so that leak checkers see an owner
    Link* const link = new Link{std::move(object), nullptr};
    link->next = abandoned.exchange(link);
}

} // namespace Vexmora
