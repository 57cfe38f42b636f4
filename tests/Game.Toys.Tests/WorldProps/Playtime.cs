using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Floors;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.WorldProps;

/// <summary>A visit to a district or a habitat, with pets and loose toys to put into what stands there.</summary>
public sealed class Playtime : IDisposable
{
    private readonly string _place;
    private readonly HashSet<string> _ownPets = [];
    private readonly string _dataFolder = Directory.CreateTempSubdirectory("pelmora-play-").FullName;

    /// <param name="place">the scene of a district, or the location of a habitat</param>
    public Playtime(string place)
    {
        _place = place;
        Start();
    }

    public HeadlessGame Game { get; private set; } = null!;
    public EnvironmentMap Map => EnvironmentMap.Current!;

    /// <summary>None in a habitat.</summary>
    public District? District => District.Named(_place);

    /// <summary>On the floor near the place where the camera arrives.</summary>
    public Vector3 OpenGround =>
        FloorMap.Current.Nearest(District is { Landing: var camera } ? new(camera.X, camera.Y - 5, 2) : Vector3.Zero, 40)!.Value;

    private string Location => District == null ? _place : "World";

    public IEnumerable<T> All<T>() where T : class => SceneTree.Current.Find(_place)!.Roots.SelectMany(root => root.FindAll<T>());

    /// <summary>The first one at or below the node of this name.</summary>
    public T Toy<T>(string name) where T : class => Named(name).FindInChildren<T>()!;

    public Node Named(string path) =>
        SceneTree.Current.Find(_place)!.Roots.Select(root => root.FindNode(path)).First(node => node != null)!;

    /// <summary>One of the child's own, which has just been put down and so can be taken by a holder.</summary>
    public Character NewPet(Vector3? at = null)
    {
        var definition = Managers.PetBuilder.GenerateRandomPet();
        Managers.PetBuilder.AddUserPet(definition, save: true);
        _ownPets.Add(definition.Id);
        var pet = (Map as WorldEnvironment)?.SpawnPetIfNecessary(definition.Id) ?? Invite(definition);
        pet.PutAt(at ?? OpenGround);
        Game.Step(2);
        pet.SetBehaviorEnabled(true);
        pet.CurrentlyConstrainable = true;
        return pet;
    }

    public ConstrainedEnvObject NewToy(Vector3? at = null)
    {
        var toy = (ConstrainedEnvObject)Map.SpawnObject("test", Assets.Current.Find<Template>("YardBall")!, at ?? OpenGround)!;
        Game.Step(2);
        return toy;
    }

    /// <summary>Picks something up and lets it fall at a place, wherever the camera is.</summary>
    public void Drop(EnvObject thing, Vector3 place)
    {
        thing.DropAnimation?.ForceEnd();
        thing.LeaveIntercept();
        thing.StartDrag(default);
        thing.DisableColliders();
        thing.SetObjectPosition(place);
        Game.Step(2);
        thing.DragVelocity = Vector3.Zero;
        thing.EndDrag(default);
        Map.ForceDropObject(thing);
    }

    /// <summary>Brings the camera before a node, at its usual height.</summary>
    public void LookAt(Node node)
    {
        Game.LookAt(new(node.Position.X, District?.Landing.Y ?? Map.EnvCam.Node.Position.Y, District.ViewDepth));
        Game.Advance(0.2f);
    }

    /// <summary>A real finger goes from one place of the scene to another, rests there, and lets go.</summary>
    public void Carry(Vector3 from, Vector3 to)
    {
        static Vector2 OnScreen(Vector3 place) => Camera.Main!.WorldToScreen(place).AsVector4().AsVector2();
        var (start, end) = (OnScreen(from), OnScreen(to));
        var fingers = new Fingers(Game);
        fingers.Drag([start, start + new Vector2(0, 40), end, .. Enumerable.Range(0, 300)
            .Select(i => end + new Vector2(i % 2 * 3, 0))], seconds: 1.2f);
    }

    /// <summary>The camera goes to another district, and comes back.</summary>
    public void UnloadDistrict()
    {
        var other = District == District.MainStreet ? District.Cave : District.MainStreet;
        foreach (var district in (District[])[other, District!])
        {
            Game.LookAt(district.Landing with { Z = District.ViewDepth });
            Game.Until(() => WorldEnvironment.SceneLoaded(_place) == (district == District));
            Game.Advance(1);
        }
    }

    public void LeaveAndReturn()
    {
        foreach (var location in (string[])["ErrorRecovery", Location])
        {
            Managers.LocationManager.GoTo(location);
            Game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        }

        PutOthersToBed();
    }

    /// <summary>Only what is on the disk at this moment is there at the next start.</summary>
    public void KillAndRestart()
    {
        var files = Directory.GetFiles(_dataFolder, "*", SearchOption.AllDirectories)
            .ToDictionary(path => path, File.ReadAllBytes);
        Game.Dispose();
        Array.ForEach(Directory.GetFiles(_dataFolder, "*", SearchOption.AllDirectories), File.Delete);
        foreach (var (path, bytes) in files)
            File.WriteAllBytes(path, bytes);
        Start();
    }

    public void Dispose()
    {
        Game.Dispose();
        Directory.Delete(_dataFolder, recursive: true);
    }

    private void Start()
    {
        Game = new(dataFolder: _dataFolder);
        if (District != null)
        {
            Game.StartInWorld(District);
        }
        else
        {
            Game.Start(_place);
            Game.Until(() => Launch.IsShowing(_place) && Launch.IsIdle);
        }

        PutOthersToBed();
    }

    /// <summary>The pets that every child has would take seats and make noises of their own.</summary>
    private void PutOthersToBed()
    {
        foreach (var other in Map.Characters.Where(pet => pet.Exists() && !_ownPets.Contains(pet.Id)).ToArray())
        {
            other.ReleaseConstrained(reset: false, enableBehavior: false);
            other.Node.IsSwitchedOn = false;
        }
    }

    private Character Invite(PetDefinition definition)
    {
        var pet = Managers.PetBuilder.InstantiatePet(definition, Map.CharactersContainer)!.Get<Character>();
        pet.DragEnvObject!.Initialize(Map);
        Map.Characters.Add(pet);
        return pet;
    }
}
