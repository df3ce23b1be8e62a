"""A game as the server sees it, without a connection:

    ann = Game("ANN")
    ann.ask(10005, clan_name="Otters")    # what is answered, or the number of the refusal
    ann.heard(10018)                      # what he was told unasked since the last look, with this number
"""
import asyncio, json, pathlib, sys

sys.path.insert(0, str(pathlib.Path(__file__).parents[2] / "tools/serve"))
import serve


class Game(serve.Player):
    def __init__(self, uid, level=30):
        super().__init__(None)
        self.uid, self.told = uid, []
        serve.online[uid] = self
        serve.do("insert or ignore into players(uid, since, name, level) values(?,?,?,?)", uid, serve.now(), uid.title(), level)

    async def send(self, code, answer, error=0): self.told.append((code, answer["data"]))

    def ask(self, code, **body):
        async def run():
            answer, error = await serve.answer_to(self, code, json.dumps(body), {})
            await serve.deliver()
            return error or answer["data"]
        return asyncio.run(run())

    def heard(self, code):
        found = [data for each, data in self.told if each == code]
        self.told = [each for each in self.told if each[0] != code]
        return found


def fail(): raise
serve.on_fault = fail


def new_server(people=False):
    serve.people, serve.clock = people, 0
    serve.online.clear()
    serve.begin()
