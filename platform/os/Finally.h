#pragma once

namespace Os {

/// Takes a step at the end of a scope, however that is left: also when a client's code has ended the thread.
template <class Step>
class Finally
{
public:
    explicit Finally(Step step)
        : m_step(step)
    {}
    ~Finally() { m_step(); }
    Finally(const Finally&) = delete;
    Finally& operator=(const Finally&) = delete;

private:
    const Step m_step;
};

} // namespace Os
