#pragma once

#include "core/container/Implements.h"
#include "core/math/Vectors.h"
#include "core/mediation/Lifecycle.h"

#include <boost/describe.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace physics {

enum class PhysEngineType { Engine, Bullet };
BOOST_DESCRIBE_ENUM(PhysEngineType, Engine, Bullet)

/// The stored physics scene for one kind of spawned object.
struct PhysSerializedTemplate {
    std::string _name;
    std::vector<uint8_t> _value;

    const std::string& RowId() const { return _name; }
};
BOOST_DESCRIBE_STRUCT(PhysSerializedTemplate, (), (_name, _value))

/// The location of a map's physics scene among the configuration files.
struct PhysSerializedScene {
    std::string _name;
    std::string _streamingPath;
};
BOOST_DESCRIBE_STRUCT(PhysSerializedScene, (), (_name, _streamingPath))

class IPhysSettings {
public:
    virtual ~IPhysSettings() = default;
    virtual physics::PhysEngineType PhysEngineType() const = 0;
    virtual const core::Vector3& Gravity() const = 0;
    /// One bit mask per layer: bit j of entry i is set if objects in layer i collide with those in layer j.
    virtual const std::vector<int32_t>& Layers() const = 0;
    /// Returns the template with this name, or else the default template; null if there is neither.
    virtual const PhysSerializedTemplate* GetSerializedTemplate(const std::string& name) const = 0;
    /// Returns null if there is no such scene.
    virtual const PhysSerializedScene* GetSerializedScene(const std::string& name) const = 0;
};

/// The configuration of the physics engine.
class RawPhysSettings final : public core::Implements<IPhysSettings, core::IInitializable> {
public:
    static constexpr const char* ConfigName = "PhysSettings";

    physics::PhysEngineType PhysEngineType() const override { return _physEngineType; }
    const core::Vector3& Gravity() const override { return _gravity; }
    const std::vector<int32_t>& Layers() const override { return _layers; }
    const PhysSerializedTemplate* GetSerializedTemplate(const std::string& name) const override;
    const PhysSerializedScene* GetSerializedScene(const std::string& name) const override;

    /// Throws if two templates have the same name.
    void Initialize() override;

    physics::PhysEngineType _physEngineType = physics::PhysEngineType::Engine;
    core::Vector3 _gravity;
    std::vector<int32_t> _layers;
    std::vector<PhysSerializedTemplate> _serializedTemplates;
    std::vector<PhysSerializedScene> _serializedScenes;
    std::optional<PhysSerializedTemplate> _defaultPhysObject;

private:
    BOOST_DESCRIBE_CLASS(RawPhysSettings, (),
                         (_physEngineType, _gravity, _layers, _serializedTemplates, _serializedScenes,
                          _defaultPhysObject),
                         (), ())
};

} // namespace physics
