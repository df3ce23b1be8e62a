"""The server itself: who is believed, and what becomes of connections that end badly."""
import asyncio, hashlib, hmac, json, pathlib, tempfile, unittest
from unittest import mock

from aiohttp.test_utils import TestClient, TestServer

from game import new_server, serve
import helpdesk


class ServeTest(unittest.IsolatedAsyncioTestCase):
    async def asyncSetUp(self):
        new_server()
        for uid in ("PANN", "PBOB"):
            serve.do("insert into sessions values(?,?)", f"of {uid}", uid)
            serve.do("insert into players(uid, name) values(?,?)", uid, uid.title())
        self.game = TestClient(TestServer(serve.answers()))
        await self.game.start_server()

    async def asyncTearDown(self): await self.game.close()

    def sign(self, body):
        key, secret = next(iter(serve.KEYS.items()))
        return {"X-Quenmark-Sign": f'{hmac.new(secret, f"{key}0{body}".encode(), hashlib.sha256).hexdigest()},0,{key}'}

    async def ask(self, path, session, **body):
        body = json.dumps(body)
        headers = {**self.sign(body), "X-Quenmark-Session-Token": session}
        return await (await self.game.post(path, data=body, headers=headers)).json()

    async def connect(self):
        link = await self.game.ws_connect("/socket")
        await link.send_bytes((serve.MAGIC ^ 7).to_bytes(2, "little") + (7).to_bytes(2, "little"))
        await link.receive()
        login = serve.number(serve.LOGIN) + serve.text(json.dumps({"session_token": "of PANN"}))
        await link.send_bytes(bytes([1, 1]) + len(login).to_bytes(2, "little") + login + b"\0\0")
        await link.receive()
        return link

    async def test_nobody_plays_for_another(self):
        for session in ("of PANN", "of nobody"):
            await self.ask("/game/infinite_level/entry/v2", session, user_id="PBOB")
        self.assertEqual([each["uid"] for each in serve.rows("select uid from endless")], ["PANN"])

    async def test_who_sends_nonsense_is_gone(self):
        for sent in ("text", b"", b"\1\2", b"\1\2\0\0", b"\1\2\xff\0\xfa"):
            link = await self.connect()
            self.assertEqual(list(serve.online), ["PANN"])
            await (link.send_str if isinstance(sent, str) else link.send_bytes)(sent)
            await link.receive()
            self.assertEqual(list(serve.online), [], sent)

    async def test_who_has_two_devices_is_there_while_one_is(self):
        tablet, phone = await self.connect(), await self.connect()
        await phone.close()
        while serve.online: await asyncio.sleep(0.01)
        await tablet.send_bytes(b"\0")
        while not serve.online: await asyncio.sleep(0.01)
        with serve.whole(): serve.tell("PANN", 10018, {})
        await serve.deliver()
        self.assertEqual((await tablet.receive()).type, serve.WSMsgType.BINARY)

    async def test_a_web_page_gives_no_orders(self):
        order = json.dumps({"sql": "delete from players"})
        self.assertEqual((await self.game.post("/control", data=order)).status, 415)
        self.assertEqual(len(serve.rows("select 1 from players")), 2)

    async def test_help_speaks_the_readers_language_where_it_can(self):
        async def read(path, **headers): return await (await self.game.get(path, headers={**self.sign(""), **headers})).text()
        with tempfile.TemporaryDirectory() as folder, mock.patch.object(helpdesk, "PLACE", pathlib.Path(folder)):
            for name, text in {"en/1_play.html": "<title>Play</title><h1>Lives</h1>Five.", "en/2_shop.html": "<title>Shop</title>",
                               "en/terms.html": "Be kind.", "de/1_play.html": "<title>Spielen</title><h1>Leben</h1>Fünf.",
                               "zhTraditional/terms.html": "友善"}.items():
                file = helpdesk.PLACE / name
                file.parent.mkdir(exist_ok=True)
                file.write_text(text)
            def names(answer): return [each["name"] for each in json.loads(answer)["sections"]]
            self.assertEqual(names(await read("/help/sections?locale=de")), ["Spielen", "Shop"])
            self.assertEqual(names(await read("/help/sections?locale=../en")), ["Play", "Shop"])
            self.assertIn("Leben", await read("/help/articles?section=1&locale=de"))
            self.assertEqual(await read("/help/terms", **{"Accept-Language": "zh-TW,en;q=0.8"}), "友善")
            self.assertEqual(await read("/help/terms", **{"Accept-Language": "de-AT"}), "Be kind.")


if __name__ == "__main__": unittest.main()
