#pragma once

// A Java object whose operations are the program's: a listener handed to the Java side, or what the desktop puts in the
// place of a phone's object.
//
//     auto listener = std::make_shared<JavaProxy>();
//     listener->Method("onPrice", [this](const std::string& product, double price) { _prices[product] = price; });
//     store->Call("queryPrices", listener);

#include "platform/JavaObject.h"

#include <functional>
#include <map>

namespace Engine {

class JavaProxy : public JavaObject {
public:
    /// An object with the one operation "run".
    static std::shared_ptr<JavaProxy> Runnable(std::function<void()> action);

    /// Arguments arrive as the function's parameter types. A method of the same name is replaced.
    template <class Function>
    JavaProxy& Method(std::string name, Function function) {
        _methods.insert_or_assign(std::move(name), Unpack(std::function(std::move(function))));
        return *this;
    }
    /// A fixed value, or a function that gives it.
    template <class Value>
    JavaProxy& Field(std::string name, Value value) {
        if constexpr (std::is_invocable_v<Value>)
            _fields.insert_or_assign(std::move(name), std::move(value));
        else
            _fields.insert_or_assign(std::move(name), [value = JavaValue(std::move(value))] { return value; });
        return *this;
    }

    JavaValue Invoke(std::string_view method, const JavaValue::Array& arguments) override;
    JavaValue Read(std::string_view field) override;

private:
    using Operation = std::function<JavaValue(const JavaValue::Array&)>;

    template <class Result, class... Args>
    static Operation Unpack(std::function<Result(Args...)> function);

    std::map<std::string, Operation, std::less<>> _methods;
    std::map<std::string, std::function<JavaValue()>, std::less<>> _fields;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class Result, class... Args>
JavaProxy::Operation JavaProxy::Unpack(std::function<Result(Args...)> function) {
    return [function = std::move(function)](const JavaValue::Array& arguments) -> JavaValue {
        if (arguments.size() != sizeof...(Args))
            throw JavaException("Wrong number of arguments: " + std::to_string(arguments.size()));
        return [&]<size_t... I>(std::index_sequence<I...>) -> JavaValue {
            if constexpr (std::is_void_v<Result>) {
                function(arguments[I].template As<std::remove_cvref_t<Args>>()...);
                return {};
            } else {
                return function(arguments[I].template As<std::remove_cvref_t<Args>>()...);
            }
        }(std::index_sequence_for<Args...>());
    };
}

} // namespace Engine
