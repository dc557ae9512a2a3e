using System.CommandLine;
using System.CommandLine.Parsing;
using System.Numerics;
using Desktop;
using Engine;
using Game;

namespace App;

/// <summary>
/// --script FILE: a text that plays in place of the player. The program ends with it. On a host, cogs NUMBER gives the player's tank
/// that many, hurt NUMBER damages it, bubble NUMBER gives it overshield, visit NUMBER puts it that far from the middle of the live
/// control point, capture NUMBER uses up that many control points, open 1 opens all sectors, friend NUMBER puts a teammate that far to
/// the right of it, rivals NUMBER brings so many opponents, destroy NUMBER lets the player with that number destroy another's tank, chest
/// NUMBER shows a chest that was won so far away, and x NUMBER and y NUMBER put the tank at these coordinates.
/// </summary>
internal static class ScriptOption
{
    public static readonly Option<InputScript?> instance = new("--script")
    {
        Description = "Play what this text says, then quit",
        HelpName = "file",
        CustomParser = Read,
    };

    private static PlayerTank? tank => TankPlayerController.localPlayerController?.tank;

    static ScriptOption()
    {
        InputScript.programSteps["cogs"] = static number => tank?.GiveResources((int)number);
        InputScript.programSteps["hurt"] = static number => tank?.Damage(default, (int)number, predicted: false);
        InputScript.programSteps["capture"] = static count => CaptureControlPoints((int)count);
        InputScript.programSteps["open"] = static _ => Redzone.Deactivate();
        InputScript.programSteps["bubble"] = static number => tank?.GiveOvershield(default, (int)number);
        InputScript.programSteps["friend"] = AddTeammate;
        InputScript.programSteps["rivals"] = AddRivals;
        InputScript.programSteps["destroy"] = DestroyNextTank;
        InputScript.programSteps["visit"] = VisitControlPoint;
        InputScript.programSteps["chest"] = ShowWonChest;
        InputScript.programSteps["x"] = static x => MoveTank(own => own with { X = x });
        InputScript.programSteps["y"] = static y => MoveTank(own => own with { Y = y });
    }

    private static void MoveTank(Func<Vector3, Vector3> move)
    {
        if (tank is { } own)
            own.transform.position = move(own.transform.position);
    }

    private static void ShowWonChest(float distance)
    {
        if (tank is { } own)
            TankPlayerController.localPlayerController!.player.DropChest(
                Resources.Load<Game.Drops.Chest>("drops/WoodChest")!,
                own.localPosition.X + distance,
                own.localPosition.Y
            );
    }

    private static void VisitControlPoint(float distance)
    {
        var live = new List<ControlPoint>();
        Scenes.FindAll(live);
        if (tank != null && live.Count > 0)
            tank.transform.position = live[0].transform.position - Vector3.UnitY * distance;
    }

    private static void AddTeammate(float distance)
    {
        if (tank is not { } own)
            return;
        TankPlayer friend = IdlePlayers.Add();
        friend.SetName("Friend");
        friend.tankSettings = own.settings;
        friend.JoinTeam(own.player.team);
        friend.SpawnTank(own.localPosition.X + distance, own.localPosition.Y, force: true);
    }

    /// <summary>Players around what the local one looks at, each alone in a team.</summary>
    private static void AddRivals(float count)
    {
        for (int i = 1; i <= count; i++)
        {
            TankPlayer rival = IdlePlayers.Add();
            rival.SetName("Rival " + i);
            rival.tankSettings = TankPlayer.GetPlayer(0).tankSettings;
            rival.CreateTeam();
            Respawn(rival);
        }
    }

    /// <summary>The player with this number, 0 for the local one, destroys the tank of another. Those without a tank respawn.</summary>
    private static void DestroyNextTank(float number)
    {
        TankPlayer killer = TankPlayer.GetPlayer((int)number);
        bool destroyed = false;
        for (int i = TankPlayer.playerCount - 1; i > 0; i--)
        {
            TankPlayer player = TankPlayer.GetPlayer(i);
            if (player.tank.isNullReference)
                Respawn(player);
            else if (!destroyed && player != killer && player.team != killer.team)
            {
                destroyed = true;
                player.tank.Damage(new(killer), 1000);
            }
        }
    }

    private static void Respawn(TankPlayer player)
    {
        Vector2 centre = TankPlayer.GetPlayer(0).position;
        (float y, float x) = MathF.SinCos(player.id.index);
        player.SpawnTank(centre.X + x * 7, centre.Y + y * 7, force: true);
    }

    private static void CaptureControlPoints(int count)
    {
        for (; count > 0; count--)
        {
            var live = new List<ControlPoint>();
            Scenes.FindAll(live);
            live.FirstOrDefault()?.Capture();
        }
    }

    private static InputScript? Read(ArgumentResult result)
    {
        var file = result.Tokens[0].Value;
        if (!File.Exists(file))
        {
            result.AddError($"There is no script '{file}'.");
            return null;
        }
        var script = new InputScript(File.ReadAllText(file));
        if (script.errors.Count > 0)
            result.AddError($"{file}: not understood, {script.errors[0]}");
        return script;
    }
}
