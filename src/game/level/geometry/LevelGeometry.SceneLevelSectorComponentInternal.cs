namespace Game;

public sealed partial class LevelGeometry
{
    internal interface ISceneLevelSectorComponentInternal
    {
        Mesh? mesh { get; set; }
        SceneLevelSector sector { get; set; }
    }

    /// <summary>The mesh of a baked floor or wall, and its sector.</summary>
    public abstract class SceneLevelSectorComponentInternal : Component, ISceneLevelSectorComponentInternal
    {
        [Authored]
        private protected SceneLevelSector _sector = null!;

        internal ISceneLevelSectorComponentInternal inner => this;

        /// <summary>
        /// Created with the component unless the scene provides it. It casts no real-time shadow, as the light map contains it.
        /// </summary>
        private protected MeshRenderer meshRenderer
        {
            get
            {
                if (_renderer == null && (_renderer = GetComponent<MeshRenderer>()) == null)
                {
                    _renderer = sceneObject.AddComponent<MeshRenderer>();
                    _renderer.castsShadow = false;
                }
                return _renderer!;
            }
        }

        private MeshRenderer? _renderer;

        Mesh? ISceneLevelSectorComponentInternal.mesh
        {
            get => GetMesh();
            set => SetMesh(value);
        }
        SceneLevelSector ISceneLevelSectorComponentInternal.sector
        {
            get => _sector;
            set => _sector = value;
        }

        private protected virtual Mesh? GetMesh() => meshRenderer.mesh;

        private protected virtual void SetMesh(Mesh? mesh) => meshRenderer.mesh = mesh;
    }
}
