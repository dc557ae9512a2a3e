/*
 * Holds the scene objects baked for one sector and refills them in place, so a rebuild keeps the
 * objects that it can reuse. SetFloor moves the whole object to the center and fills the floor.
 * SetWalls then matches the number of wall objects to the configurations and fills each one.
 * SetFloor has to come first, since moving the parent afterwards would carry the walls along. Both
 * use Fill, which also links the component back to this sector.
 */
using System.Numerics;

namespace Game;

public sealed partial class LevelGeometry
{
    internal interface ISceneLevelSectorInternal
    {
        int index { get; set; }
        byte version { get; set; }
        Mesh? floorMesh { get; }
        void SetFloor(Mesh floorMesh, Vector3 center, int layer);
        void SetWalls(List<SceneLevelSectorComponentWallConfiguration> configurations);
    }

    /// <summary>Builds a sector's baked scene object: a floor, with one child per wall.</summary>
    public abstract class SceneLevelSectorInternal : Component, ISceneLevelSectorInternal
    {
        [Authored]
        private protected int _index = -1;

        [Authored]
        private protected SceneLevelSectorComponent? _floor;

        [Authored]
        private protected List<SceneLevelSectorComponent> _walls = [];

        /// <summary>The sector's version when this object was built.</summary>
        [Authored]
        private protected byte _version;

        internal ISceneLevelSectorInternal inner => this;

        int ISceneLevelSectorInternal.index
        {
            get => _index;
            set
            {
                if (value == _index)
                    return;
                _index = value;
                sceneObject.name = "Sector_" + value;
            }
        }

        byte ISceneLevelSectorInternal.version
        {
            get => _version;
            set => _version = value;
        }

        Mesh? ISceneLevelSectorInternal.floorMesh => _floor?.inner.mesh;

        void ISceneLevelSectorInternal.SetFloor(Mesh floorMesh, Vector3 center, int layer)
        {
            if (_floor == null)
                _floor = CreateComponent("Floor");
            transform.position = center;
            Fill(_floor!, floorMesh, layer, SceneLevelSectorComponentCollisionType.Surface);
            _floor!.transform.localPosition = Vector3.Zero;
        }

        /// <summary>Reuses the wall objects by index, but sets each material from its edge.</summary>
        void ISceneLevelSectorInternal.SetWalls(List<SceneLevelSectorComponentWallConfiguration> configurations)
        {
            // Surplus objects are destroyed while the list still refers to them. With 5 walls and
            // 3 configurations, walls 3 and 4 are destroyed and then cut from the list.
            for (int i = configurations.Count; i < _walls.Count; i++)
                SceneObject.Destroy(_walls[i].sceneObject);
            if (_walls.Count > configurations.Count)
                _walls.RemoveRange(configurations.Count, _walls.Count - configurations.Count);
            // With 2 walls and 4 configurations this adds Wall_2 and Wall_3. Afterwards both lists
            // have the same length, so one index serves both.
            while (_walls.Count < configurations.Count)
                _walls.Add(CreateComponent("Wall_" + _walls.Count));

            for (int i = 0; i < _walls.Count; i++)
            {
                Fill(_walls[i], configurations[i].mesh, configurations[i].layer, SceneLevelSectorComponentCollisionType.Wall);
                // A reused wall object may now stand for a different edge, so its earlier material
                // must not survive.
                _walls[i].SetMaterial(configurations[i].material, overwrite: true);
                _walls[i].transform.position = configurations[i].center;
            }
        }

        private SceneLevelSectorComponent CreateComponent(string name) =>
            new SceneObject(name, transform).AddComponent<SceneLevelSectorComponent>();

        private void Fill(SceneLevelSectorComponent component, Mesh mesh, int layer, SceneLevelSectorComponentCollisionType collisionType)
        {
            component.sceneObject.layer = layer;
            component.inner.mesh = mesh;
            component.inner.sector = (SceneLevelSector)this;
            // Comes last, when the new mesh and layer are in place.
            component.RecalculateCollider(collisionType);
        }
    }
}
